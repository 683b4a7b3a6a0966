using Engine;

namespace Binding;

/// <summary>A template of a list and how large its views are.</summary>
[Authored]
public class ListElementDescriptor
{
    public BaseListElement? Prefab;

    /// <summary>The number of copies that are made in advance.</summary>
    public int PreallocatedPool;

    public ElementSizeMode SizeEvaluatorMode;

    /// <summary>The size of the views for <see cref="ElementSizeMode.Fixed"/>.</summary>
    public Vector2 Size;
}

public enum ElementSizeMode
{
    /// <summary>A copy of the template is filled with the element and measured.</summary>
    Auto = 0,
    Fixed = 1,

    /// <summary>All views are as large as the template itself.</summary>
    FixedFromPrefab = 2,
}
