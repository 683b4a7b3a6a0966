using Binding;
using Engine;

namespace Game.Events;

/// <summary>Tells the property the size of its own rectangle, whenever that changes.</summary>
public sealed class BattlePassContentBinding : AreaBinding<BattlePassContentProperty>
{
    protected override void OnWake()
    {
        base.OnWake();
        if (TypedProperty is not { } property)
            return;
        property.OnNeedForceRecalculate = () =>
        {
            LayoutRebuild.Now(Area);
            Tell();
        };
        Tell();
    }

    protected override void OnRectChanged() => Tell();

    void Tell()
    {
        if (TypedProperty is { } property)
            property.Value = Area.Rect.Size;
    }
}
