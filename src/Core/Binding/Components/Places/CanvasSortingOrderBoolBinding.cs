using Engine;

namespace Binding;

/// <summary>Gives the canvas on its object one of two turns in drawing.</summary>
[Requires(typeof(Canvas))]
public class CanvasSortingOrderBoolBinding : BoolBinding
{
    public int OrderOnTrue;
    public int OrderOnFalse;

    /// <summary>Added to both.</summary>
    public int AboveOrder = -10;

    Canvas _canvas = null!;

    protected override void OnWake()
    {
        _canvas = Get<Canvas>()!;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant) =>
        _canvas.SortingOrder = (BoolValue ? OrderOnTrue : OrderOnFalse) + AboveOrder;
}
