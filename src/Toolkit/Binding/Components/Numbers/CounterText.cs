using Engine;

namespace Binding;

/// <summary>
/// The text that shows a counter. Its outline effect, when there is one, glows up in the text's colour when the counter
/// starts and fades until it has arrived.
/// </summary>
readonly struct CounterText(Component owner)
{
    readonly Text? _text = owner.Get<Text>();
    readonly OutlineEffect? _outline = owner.Get<OutlineEffect>();

    public void Show(string text)
    {
        if (_text != null)
            _text.Content = text;
    }

    /// <summary>Lets the outline glow: the phase goes from 0, the full glow, to 1.</summary>
    public void Glow(float phase)
    {
        if (_outline != null && _text != null)
            _outline.Color = _text.Color.WithAlpha(1 - phase);
    }

    public void EndGlow()
    {
        if (_outline != null)
            _outline.Color = Color.Clear;
    }

    /// <summary>
    /// How far a counter is that started at the given moment. It follows real time, and so counts while the game stands still.
    /// </summary>
    public static float Phase(double start, float seconds) =>
        seconds <= 0.01f ? 1 : (float)Math.Clamp((Time.UnscaledNow - start) / seconds, 0, 1);
}
