using Binding;
using Engine;

namespace Game.Ui;

/// <summary>Makes its rectangle high enough for a number of rows. The first height is there at once; later it grows or shrinks.</summary>
public class RectHeightByCountBinding : AreaBinding<IntProperty>
{
    const float GrowSeconds = 0.33f;

    public float ItemHeight;

    bool _hasHeight;

    protected override void OnValueUpdated(bool instant)
    {
        float height = ItemHeight * TypedProperty!.Value;
        if (_hasHeight)
            Area.SizeTo(new(Area.SizeDelta.X, height), GrowSeconds);
        else
            Area.SetHeight(height);
        _hasHeight = true;
    }
}
