using Engine;

namespace Binding;

/// <summary>Gives its rectangle one of two sizes.</summary>
public class RectSizeBoolBinding : BoolBinding
{
    public Vector2 PositiveSize;
    public Vector2 NegativeSize;

    protected override void OnValueUpdated(bool instant) =>
        ((RectTransform)Transform).SetSizeWithLayout(BoolValue ? PositiveSize : NegativeSize);
}
