using Engine;

namespace SVCore;

/// <summary>A line of text that the narrator says over the game, also while it is paused.</summary>
[Requires(typeof(CanvasGroup))]
public sealed class GodVoice : Behaviour
{
    const float FadeSpeed = 3;   // a second

    CanvasGroup _alphaController = null!;
    Text? _textController;
    float _timeToShow;

    /// <summary>Shows a line, which takes the place of an earlier one.</summary>
    public void Show(string text, float seconds)
    {
        _textController?.Content = text;
        _timeToShow = seconds;
        Enabled = true;
    }

    protected override void OnWake()
    {
        _alphaController = Get<CanvasGroup>()!;
        _textController = GetInChildren<Text>(includeInactive: true);
    }

    protected override void OnUpdate()
    {
        _timeToShow = Math.Max(0, _timeToShow - Time.UnscaledDelta);
        var step = FadeSpeed * Time.UnscaledDelta;
        _alphaController.Alpha += _timeToShow > 0 ? step : -step;
        if (_timeToShow == 0 && _alphaController.Alpha == 0)
            Enabled = false;
    }
}
