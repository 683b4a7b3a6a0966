namespace Engine;

/// <summary>Free room inside a rectangle.</summary>
public record struct Padding(float Left, float Right, float Top, float Bottom)
{
    public Padding(float all) : this(all, all, all, all) { }

    public readonly float Horizontal => Left + Right;

    public readonly float Vertical => Top + Bottom;

    /// <summary>Reads one number for all sides, two for the sides and the ends, or left, top, right, bottom as in pictures.</summary>
    public static Padding Parse(string text) => ContentValues.Numbers(text, 1, 4) switch
    {
        [var all] => new(all),
        [var sides, var ends] => new(sides, sides, ends, ends),
        [var left, var top, var right, var bottom] => new(left, right, top, bottom),
        _ => throw new FormatException($"\"{text}\" is no padding: write one, two or four numbers"),
    };
}

/// <summary>A place in a rectangle, row by row from the upper left.</summary>
public enum Alignment
{
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
}

/// <summary>Places its active children. The room that it needs for that is also what it asks of the group around it.</summary>
public abstract class LayoutGroup : Behaviour, ILayoutElement, ILayoutController
{
    [Authored] Padding _padding;
    [Authored] Alignment _childAlignment;
    LayoutWish _width, _height;

    protected List<RectTransform> Children { get; } = [];

    public Padding Padding { get => _padding; set => Change(ref _padding, value); }

    public Alignment ChildAlignment
    {
        get => _childAlignment;
        set
        {
            _childAlignment = value;
            SetDirty();
        }
    }

    public float MinWidth => _width.Min;
    public float PreferredWidth => _width.Preferred;
    public float FlexibleWidth => _width.Flexible;
    public float MinHeight => _height.Min;
    public float PreferredHeight => _height.Preferred;
    public float FlexibleHeight => _height.Flexible;
    public virtual int LayoutPriority => 0;

    protected RectTransform Area => (RectTransform)Transform;

    public virtual void CalculateLayoutHorizontal()
    {
        Children.Clear();
        for (var i = 0; i < Transform.ChildCount; i++)
            if (Transform.GetChild(i) is RectTransform child && child.SceneObject.ActiveSelf && !IsIgnored(child))
                Children.Add(child);
        _width = Measure(0);
    }

    public virtual void CalculateLayoutVertical() => _height = Measure(1);

    public virtual void SetLayoutHorizontal() => Arrange(0);

    public virtual void SetLayoutVertical() => Arrange(1);

    protected abstract LayoutWish Measure(int axis);

    protected abstract void Arrange(int axis);

    protected float Inset(int axis) => axis == 0 ? _padding.Left : _padding.Top;

    protected float Insets(int axis) => axis == 0 ? _padding.Horizontal : _padding.Vertical;

    /// <summary>Where children stand along an axis: 0 for left or top, 0.5 for the middle, 1 for right or bottom.</summary>
    protected float AlignmentOn(int axis) => (axis == 0 ? (int)_childAlignment % 3 : (int)_childAlignment / 3) * 0.5f;

    /// <summary>Where content of a size begins, from the left or the top.</summary>
    protected float StartOf(int axis, float content)
    {
        var free = Along(Area.Rect.Size, axis) - content - Insets(axis);
        return Inset(axis) + free * AlignmentOn(axis);
    }

    protected static float Along(Vector2 v, int axis) => axis == 0 ? v.X : v.Y;

    protected void Change<T>(ref T field, T value) where T : IEquatable<T>
    {
        if (field.Equals(value))
            return;
        field = value;
        SetDirty();
    }

    protected void SetDirty()
    {
        if (IsActiveAndEnabled)
            LayoutRebuild.Mark(Transform);
    }

    static bool IsIgnored(RectTransform child)
    {
        var components = child.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is ILayoutIgnorer { IgnoresLayout: true } and Behaviour { Enabled: true })
                return true;
        return false;
    }

    protected internal override void OnEnable() => SetDirty();

    protected internal override void OnDisable() => LayoutRebuild.Mark(Transform);

    protected internal override void OnChildrenChanged() => SetDirty();

    protected internal override void OnParentChanged() => SetDirty();

    protected internal override void OnRectChanged()
    {
        // A group around this one has just given it its size and goes on with the children itself.
        if (!LayoutRebuild.IsRunning)
            SetDirty();
    }
}
