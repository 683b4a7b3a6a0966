using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Gives a group the opacity of a number.</summary>
[Requires(typeof(CanvasGroup))]
public class CanvasGroupAlphaBinding : BaseBinding<FloatProperty>
{
    protected override void OnValueUpdated(bool instant) => Get<CanvasGroup>()!.Alpha = TypedProperty!.Value;
}
