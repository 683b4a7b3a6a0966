namespace SVCore;

/// <summary>
/// A <see cref="NodeContainer"/> fills this field, or calls this method with services as its arguments. A list receives
/// every service of its kind.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Method)]
public sealed class InjectMark : Attribute;
