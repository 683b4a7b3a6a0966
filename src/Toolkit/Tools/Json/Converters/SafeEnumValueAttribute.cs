namespace Varnholt.Tools;

/// <summary>The value that a stored name stands for when <see cref="SafeEnumConverter"/> cannot read it.</summary>
[AttributeUsage(AttributeTargets.Enum)]
public sealed class SafeEnumValueAttribute(object defaultValue) : Attribute
{
    public object DefaultValue { get; } = defaultValue;
}
