namespace Engine;

/// <summary>
/// Content may write this field, and copies of an object take its value over.
/// Public fields need no mark. On a class or struct: content may write whole records of it.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class AuthoredAttribute : Attribute
{
    /// <summary>Names that older content used for the same field.</summary>
    public string[] Formerly { get; init; } = [];

    /// <summary>Whether a table whose keys are an enumeration has an entry for each of its values.</summary>
    public bool HasEveryKey { get; init; }
}

/// <summary>A public field that belongs to the running game, not to content.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotAuthoredAttribute : Attribute;

/// <summary>A record that keeps derived data, and rebuilds it after content or a copy has filled its fields.</summary>
public interface IAuthoredHooks
{
    void AfterFill();

    /// <summary>Called before a copy takes the fields over, to bring back into them what has changed while running.</summary>
    void BeforeCopy() { }
}

/// <summary>Names types that the component needs on the same object; they are added when missing.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = true)]
public sealed class RequiresAttribute(params Type[] types) : Attribute
{
    public Type[] Types { get; } = types;
}

/// <summary>Orders the updates of components: lower numbers come first. Everything without one has 0.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = true)]
public sealed class UpdateOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
