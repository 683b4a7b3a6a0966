using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Gives the canvas on its object its turn in drawing.</summary>
[Requires(typeof(Canvas))]
public class CanvasSortingOrderBinding : BaseBinding<IntProperty>
{
    protected override void OnValueUpdated(bool instant) => Get<Canvas>()!.SortingOrder = TypedProperty!.Value;
}
