using Engine;

namespace Game.Tutorial;

/// <summary>Marks what <see cref="InputLockFilter"/> lets through.</summary>
public sealed class InputLockMarker : Component;
