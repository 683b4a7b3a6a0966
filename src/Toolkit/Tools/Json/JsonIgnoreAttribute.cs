namespace Varnholt.Tools;

/// <summary><see cref="JSON"/> leaves the member out, and writes values of the type as null.</summary>
[AttributeUsage(
    AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class JsonIgnoreAttribute : Attribute;
