using Engine;

namespace Game.Level;

/// <summary>Marks what <see cref="InputLockFilter"/> lets through.</summary>
public sealed class InputLockMarker : Component;
