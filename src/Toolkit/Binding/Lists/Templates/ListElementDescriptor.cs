using Engine;

namespace Binding;

/// <summary>One template of a list and how large its views are.</summary>
[Authored]
public class ListElementDescriptor
{
    public BaseListElement? Prefab;

    /// <summary>Copies that are made in advance.</summary>
    public int PreallocatedPool;

    public ElementSizeMode SizeEvaluatorMode;

    /// <summary>For <see cref="ElementSizeMode.Fixed"/>.</summary>
    public Vector2 Size;
}

public enum ElementSizeMode
{
    /// <summary>A copy of the template is filled with the element and measured.</summary>
    Auto = 0,
    Fixed = 1,

    /// <summary>As large as the template itself.</summary>
    FixedFromPrefab = 2,
}
