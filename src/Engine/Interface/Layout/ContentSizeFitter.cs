namespace Engine;

public enum FitMode
{
    Free = 0,
    Min = 1,
    Preferred = 2,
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

    public virtual void SetLayoutHorizontal() => Fit(0, _horizontal);

    public virtual void SetLayoutVertical() => Fit(1, _vertical);

    void Fit(int axis, FitMode mode)
    {
        if (mode == FitMode.Free)
            return;
        var area = (RectTransform)Transform;
        var wish = LayoutSizes.Of(area, axis);
        var size = mode == FitMode.Min ? wish.Min : wish.Preferred;
        if (axis == 0)
            area.SetWidth(size);
        else
            area.SetHeight(size);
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
