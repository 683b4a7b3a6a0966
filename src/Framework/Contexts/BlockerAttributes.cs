namespace SVCore;

/// <summary>While a context of this class is the newest, no hotkey reaches the contexts below it.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class GameHotkeyBlockerAttribute(bool isBlocker = true) : Attribute
{
    public readonly bool IsBlocker = isBlocker;
}

/// <summary>A context of this class keeps the pointer away from the world.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class RaycastBlockerAttribute(bool isBlocker = true) : Attribute
{
    public readonly bool IsBlocker = isBlocker;
}
