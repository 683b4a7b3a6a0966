using Engine;

namespace Varnholt.Tools;

/// <summary>Turns eases round, and lets pulse what was clicked.</summary>
public static class TweenExtensions
{
    const float Pressed = 0.95f;
    const float PressSeconds = 0.05f;
    const float ReleaseSeconds = 0.25f;

    /// <summary>The ease of the opposite direction; those that have none stay as they are.</summary>
    public static Ease Invert(this Ease ease) => ease switch
    {
        Ease.InFlash => Ease.OutFlash,
        Ease.OutFlash => Ease.InFlash,
        < Ease.InSine or > Ease.InOutBounce => ease,
        // Each family has its in, out and in-out ease in a row.
        _ => (((int)ease - (int)Ease.InSine) % 3) switch
        {
            0 => ease + 1,
            1 => ease - 1,
            _ => ease,
        },
    };

    /// <summary>Shrinks a little and springs back. An earlier pulse is brought to its end first.</summary>
    public static Sequence ClickPulse(this Transform transform, float timeScale = 1)
    {
        Tween.Kill(transform, complete: true);
        var scale = transform.LocalScale;
        var pulse = new Sequence()
            .Append(transform.ScaleTo(scale * Pressed, PressSeconds * timeScale))
            .Append(transform.ScaleTo(scale, ReleaseSeconds * timeScale).SetEase(Ease.OutBack));
        pulse.SetTarget(transform);
        return pulse;
    }

    /// <summary>
    /// Pulses as a part of a longer sequence: it takes the scale that it finds when its turn comes, and never
    /// springs beyond it.
    /// </summary>
    public static Sequence ClickPulseInSequence(this Transform transform, float timeScale = 1)
    {
        var original = Vector3.One;
        var pressed = Vector3.One;
        bool isVisible = false;

        return new Sequence()
            .AppendCall(() =>
            {
                original = transform.LocalScale;
                pressed = original * Pressed;
                isVisible = MathF.Abs(original.X * original.Y) >= 8 * float.Epsilon;
            })
            .Append(Tween.Float(Read, Write, 1, PressSeconds * timeScale))
            .Append(Tween.Float(Read, Write, 0, ReleaseSeconds * timeScale).SetEase(Ease.OutBack));

        float Read() => isVisible ? 1 - (transform.LocalScale.X - pressed.X) / (original.X - pressed.X) : 1;

        void Write(float press) =>
            transform.LocalScale = original + (pressed - original) * Math.Clamp(press, 0, 1);
    }
}
