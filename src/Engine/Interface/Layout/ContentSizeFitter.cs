namespace Engine;

public enum FitMode
{
    Free = 0,
    Min = 1,
    Preferred = 2,

    /// <summary>Content gets the size that it asks for, and at least that of the parent: a short row can stand in the middle.</summary>
    Fill = 3,
}

/// <summary>Gives its own rectangle the size that its content asks for.</summary>
public class ContentSizeFitter : Behaviour, ILayoutSelfController
{
    [Authored] FitMode _horizontal, _vertical;

    public FitMode Horizontal
    {
        get => _horizontal;
        set
        {
            _horizontal = value;
            SetDirty();
        }
    }

    public FitMode Vertical
    {
        get => _vertical;
        set
        {
            _vertical = value;
            SetDirty();
        }
    }

    public virtual void SetLayoutHorizontal() => Fit(0);

    public virtual void SetLayoutVertical() => Fit(1);

    void Fit(int axis)
    {
        if (SizeOn(axis) is not { } size)
            return;
        var area = (RectTransform)Transform;
        if (axis == 0)
            area.SetWidth(size);
        else
            area.SetHeight(size);
    }

    /// <summary>The size that the fitter gives along an axis. None when that one is free.</summary>
    public virtual float? SizeOn(int axis)
    {
        if (!Enabled)
            return null;
        var mode = axis == 0 ? _horizontal : _vertical;
        return mode switch
        {
            FitMode.Min => LayoutSizes.Of(Transform, axis).Min,
            FitMode.Preferred => LayoutSizes.Of(Transform, axis).Preferred,
            FitMode.Fill => Math.Max(LayoutSizes.Of(Transform, axis).Preferred, ParentSizeOn(axis)),
            _ => null,
        };
    }

    float ParentSizeOn(int axis)
    {
        if (Transform.Parent is not RectTransform parent)
            return 0;
        return axis == 0 ? parent.Rect.Width : parent.Rect.Height;
    }

    protected void SetDirty()
    {
        if (IsActiveAndEnabled)
            LayoutRebuild.Mark(Transform);
    }

    protected internal override void OnEnable() => SetDirty();

    protected internal override void OnDisable() => LayoutRebuild.Mark(Transform);

    protected internal override void OnParentChanged() => SetDirty();
}
