namespace SVCore;

/// <summary>
/// Marks a field that is filled with a service, a model or shared data, or a method that is called with services as its arguments. See <see
/// cref="NodeContainer"/> for nodes and <see cref="Needs"/> for components and models. In nodes, a list gets every service of its kind.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Method)]
public sealed class InjectMark : Attribute;
