namespace Varnholt.Tools;

/// <summary>Marks logging plumbing, so that a console can skip it when it looks for the source of a message.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
public sealed class LogIgnoreAttribute(bool ignoreDoubleClick) : Attribute
{
    public bool IgnoreDoubleClick { get; } = ignoreDoubleClick;
}
