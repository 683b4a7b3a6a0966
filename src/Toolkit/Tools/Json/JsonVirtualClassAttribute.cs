namespace Varnholt.Tools;

/// <summary><see cref="JSON"/> writes the name of the object's class, and creates that class when reading.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class JsonVirtualClassAttribute : Attribute;
