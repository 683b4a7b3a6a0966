using Binding;
using Engine;

namespace Game.Ui;

/// <summary>Moves its rectangle between the lower edge of its parent, at 0, and the upper one, at 1. It hangs on the lower edge.</summary>
public class VerticalAlignmentBinding : AreaBinding<FloatProperty>
{
    [Authored] float _topPadding = 0;
    [Authored] float _bottomPadding = 0;

    protected override void OnValueUpdated(bool instant)
    {
        float room = ((RectTransform)Transform.Parent!).Rect.Height - Area.Rect.Height - _bottomPadding - _topPadding;
        Area.Pivot = Area.Pivot with { Y = 0 };
        Area.AnchoredPosition = Area.AnchoredPosition with { Y = _bottomPadding + TypedProperty!.Value * room };
    }
}
