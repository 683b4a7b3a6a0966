using Engine;

namespace SVCore;

/// <summary>
/// Dims everything behind the topmost window that asks for it, and keeps clicks away from there. The context manager shows and moves the
/// shadow, which then fades, also while the game stands still. When it moves to another window, a second shadow fades out at the old place,
/// so that the windows between the two places do not change their brightness at once.
/// </summary>
public sealed class ModalShadow : Behaviour
{
    const float FadeInSpeed = 13, FadeOutSpeed = 35;   // shares of the remaining way in a second
    const float MoveSeconds = 0.15f;

    /// <summary>The brightness that the shadow is thought to lie on when a colour is taken out of it.</summary>
    const float Background = 0.6f;

    [Authored] CanvasGroup? _former;   // the second shadow, at the old place
    CanvasGroup _canvasGroup = null!;
    Image? _fill, _formerFill;
    Transform? _window;
    Color _shadowColor, _colorModifier;
    float _alpha;       // how dark both shadows are together
    float _moved = 1;   // which part of that is at the new place
    bool _released = true, _isFormerAbove;

    /// <summary>True when the shadow was clicked, and the window has not been told yet.</summary>
    public bool DeactivateRequested { get; private set; }

    public void Show() => _released = false;

    public void Release()
    {
        _released = true;
        DeactivateRequested = false;
    }

    /// <summary>Takes a click on the shadow. Taps that go on and on are ignored: they were meant for something behind the window.</summary>
    public void RequestDeactivate() => DeactivateRequested = !PressRule.IsInSeries;

    public void Deactivated() => DeactivateRequested = false;

    public void SubtractColor(Color color) => _colorModifier = color;

    /// <summary>Moves the shadow right behind this window.</summary>
    public void PlaceUnder(Transform window)
    {
        if (window != _window && _alpha > 0 && _former != null && _window.IsAlive())
        {
            _isFormerAbove = _window.SiblingIndex > window.SiblingIndex;
            _moved = 0;
            MoveUnder(_window, _former.Transform);
        }
        _window = window;
        MoveUnder(window, Transform);
    }

    static void MoveUnder(Transform window, Transform shadow)
    {
        var (own, place) = (shadow.SiblingIndex, window.SiblingIndex);
        if (own != place - 1)
            shadow.SiblingIndex = own < place ? place - 1 : place;
    }

    /// <summary>The colour that looks like the target once another layer of colour lies over it as well.</summary>
    public static Color SubtractModifier(Color target, Color modifier)
    {
        if (target.A <= float.Epsilon || modifier.A >= 1)
            return target;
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
        _formerFill = _former?.GetInChildren<Image>(includeInactive: true);
        _shadowColor = _fill?.Color ?? default;
    }

    protected override void OnLateUpdate()
    {
        _alpha = Approach(_alpha, Time.UnscaledDelta);
        _canvasGroup.BlocksRaycasts = _alpha > 0.01f;
        _moved = Math.Min(_moved + Time.UnscaledDelta / MoveSeconds, 1);
        var color = SubtractModifier(_shadowColor, _colorModifier);
        _fill?.Color = color;
        _formerFill?.Color = color;
        var upper = _isFormerAbove ? 1 - _moved : _moved;
        // Where one shadow lies over the other, both are together as dark as a single one.
        var lower = upper == 1 ? 0 : (1 - upper) / (1 - _shadowColor.A * upper);
        _canvasGroup.Alpha = _alpha * (_isFormerAbove ? lower : upper);
        _former?.Alpha = _alpha * (_isFormerAbove ? upper : lower);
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
