namespace DevTools;

[Flags]
public enum ConsoleCommandFlags
{
    None = 0,

    /// <summary>The command exists only when a developer runs the game.</summary>
    Debug = 1,

    /// <summary>The command works, but is neither listed nor completed.</summary>
    Hidden = 2,
}

/// <summary>Lets the console show a property of a model, and change it. Without a name the command is called "Model.Property".</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class ConsoleCommandAttribute(string name = "", ConsoleCommandFlags flags = ConsoleCommandFlags.None) : Attribute
{
    public string Name { get; } = name;

    public ConsoleCommandFlags Flags { get; } = flags;
}
