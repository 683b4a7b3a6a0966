using Engine;

namespace Binding;

/// <summary>Gives a group one of two opacities.</summary>
[Requires(typeof(CanvasGroup))]
public class CanvasGroupAlphaBoolBinding : BoolBinding
{
    public float AlphaOnTrue = 1;
    public float AlphaOnFalse = 1;

    CanvasGroup _group = null!;

    protected override void OnWake()
    {
        _group = Get<CanvasGroup>()!;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant) => _group.Alpha = BoolValue ? AlphaOnTrue : AlphaOnFalse;
}
