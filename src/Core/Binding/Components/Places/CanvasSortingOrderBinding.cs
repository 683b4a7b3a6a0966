using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Gives the canvas on its object its turn in drawing.</summary>
[Requires(typeof(Canvas))]
public class CanvasSortingOrderBinding : BaseBinding<IntProperty>
{
    Canvas _canvas = null!;

    protected override void OnWake()
    {
        _canvas = Get<Canvas>()!;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant) => _canvas.SortingOrder = TypedProperty!.Value;
}
