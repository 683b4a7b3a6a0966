using Engine;

namespace SVCore;

/// <summary>
/// Dims everything behind the topmost window that asks for it, and keeps clicks away from there. The context manager says
/// when; the shadow only fades, also while the game stands still.
/// </summary>
public sealed class ModalShadow : Behaviour
{
    const float FadeInSpeed = 13, FadeOutSpeed = 35;   // shares of the way a second

    /// <summary>The brightness that the shadow is thought to lie on when a colour is taken out of it.</summary>
    const float Background = 0.6f;

    CanvasGroup _canvasGroup = null!;
    Image? _fill;
    Color _shadowColor, _colorModifier;
    bool _released = true;

    /// <summary>The shadow was clicked, and nobody has seen to it yet.</summary>
    public bool DeactivateRequested { get; private set; }

    public void Show() => _released = false;

    public void Release() => (_released, DeactivateRequested) = (true, false);

    /// <summary>For the click on the shadow.</summary>
    public void RequestDeactivate() => DeactivateRequested = true;

    public void Deactivated() => DeactivateRequested = false;

    public void SubtractColor(Color color) => _colorModifier = color;

    /// <summary>Right behind that window, and before all others.</summary>
    public void PlaceUnder(Transform window)
    {
        var (own, place) = (Transform.SiblingIndex, window.SiblingIndex);
        if (own != place - 1) Transform.SiblingIndex = own < place ? place - 1 : place;
    }

    /// <summary>The colour that looks like the target once another layer of colour lies over it as well.</summary>
    public static Color SubtractModifier(Color target, Color modifier)
    {
        if (target.A <= float.Epsilon || modifier.A >= 1) return target;
        var background = Background * (1 - target.A);
        float Channel(float t, float m) => ((t * target.A + background - m * modifier.A) / (1 - modifier.A) - background) / target.A;
        return new(Channel(target.R, modifier.R), Channel(target.G, modifier.G), Channel(target.B, modifier.B), target.A);
    }

    protected override void OnWake()
    {
        if (Get<CanvasGroup>() is not { } group)
        {
            Enabled = false;
            return;
        }
        _canvasGroup = group;
        _fill = GetInChildren<Image>(includeInactive: true);
        _shadowColor = _fill?.Color ?? default;
    }

    protected override void OnLateUpdate()
    {
        var alpha = Approach(_canvasGroup.Alpha, Time.UnscaledDelta);
        _canvasGroup.Alpha = alpha;
        _canvasGroup.BlocksRaycasts = alpha > 0.01f;
        if (_fill != null) _fill.Color = SubtractModifier(_shadowColor, _colorModifier);
    }

    float Approach(float alpha, float seconds)
    {
        if (_released)
        {
            alpha -= alpha * Math.Clamp(seconds * FadeOutSpeed, 0, 1);
            return alpha < 0.01f ? 0 : alpha;
        }
        alpha += (1 - alpha) * Math.Clamp(seconds * FadeInSpeed, 0, 1);
        return alpha > 0.99f ? 1 : alpha;
    }
}
