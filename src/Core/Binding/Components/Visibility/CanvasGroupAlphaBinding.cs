using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Gives a group the opacity of a number.</summary>
[Requires(typeof(CanvasGroup))]
public class CanvasGroupAlphaBinding : BaseBinding<FloatProperty>
{
    CanvasGroup _group = null!;

    protected override void OnWake()
    {
        _group = Get<CanvasGroup>()!;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant) => _group.Alpha = TypedProperty!.Value;
}
