using Engine;

namespace Game.Level;

/// <summary>Marks an object that <see cref="InputLockFilter"/> allows.</summary>
public sealed class InputLockMarker : Component;
