using Engine;

namespace Binding;

/// <summary>Gives a group one of two opacities.</summary>
[Requires(typeof(CanvasGroup))]
public class CanvasGroupAlphaBoolBinding : BoolBinding
{
    public float AlphaOnTrue = 1;
    public float AlphaOnFalse = 1;

    protected override void OnValueUpdated(bool instant) => Get<CanvasGroup>()!.Alpha = BoolValue ? AlphaOnTrue : AlphaOnFalse;
}
