namespace Varnholt.Tools;

/// <summary><see cref="JSON"/> writes the member although it is not public.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class JsonSerializeAttribute : Attribute;
