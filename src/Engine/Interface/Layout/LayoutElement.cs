namespace Engine;

/// <summary>Says how much room its object wants in a layout. A negative number is no wish.</summary>
public sealed class LayoutElement : Behaviour, ILayoutElement, ILayoutIgnorer
{
    [Authored] bool _ignoresLayout;
    [Authored] float _minWidth = -1, _minHeight = -1;
    [Authored] float _preferredWidth = -1, _preferredHeight = -1;
    [Authored] float _flexibleWidth = -1, _flexibleHeight = -1;
    [Authored] int _layoutPriority = 1;

    public bool IgnoresLayout { get => _ignoresLayout; set => Change(ref _ignoresLayout, value); }
    public float MinWidth { get => _minWidth; set => Change(ref _minWidth, value); }
    public float MinHeight { get => _minHeight; set => Change(ref _minHeight, value); }
    public float PreferredWidth { get => _preferredWidth; set => Change(ref _preferredWidth, value); }
    public float PreferredHeight { get => _preferredHeight; set => Change(ref _preferredHeight, value); }
    public float FlexibleWidth { get => _flexibleWidth; set => Change(ref _flexibleWidth, value); }
    public float FlexibleHeight { get => _flexibleHeight; set => Change(ref _flexibleHeight, value); }
    public int LayoutPriority { get => _layoutPriority; set => Change(ref _layoutPriority, value); }

    void Change<T>(ref T field, T value) where T : IEquatable<T>
    {
        if (field.Equals(value))
            return;
        field = value;
        LayoutRebuild.Mark(Transform);
    }

    protected internal override void OnEnable() => LayoutRebuild.Mark(Transform);

    protected internal override void OnDisable() => LayoutRebuild.Mark(Transform);

    protected internal override void OnParentChanged() => LayoutRebuild.Mark(Transform);
}
