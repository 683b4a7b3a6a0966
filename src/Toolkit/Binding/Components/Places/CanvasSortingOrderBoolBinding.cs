using Engine;

namespace Binding;

/// <summary>Gives the canvas on its object one of two turns in drawing.</summary>
[Requires(typeof(Canvas))]
public class CanvasSortingOrderBoolBinding : BoolBinding
{
    public int OrderOnTrue;
    public int OrderOnFalse;

    /// <summary>A number that is added to <see cref="OrderOnTrue"/> and to <see cref="OrderOnFalse"/>.</summary>
    public int AboveOrder = -10;

    protected override void OnValueUpdated(bool instant) =>
        Get<Canvas>()!.SortingOrder = (BoolValue ? OrderOnTrue : OrderOnFalse) + AboveOrder;
}
