using Engine;

namespace Game.Progression;

static class Bobbing
{
    /// <summary>It sinks and rises from where it is then, until somebody kills its tweens.</summary>
    public static void Begin(RectTransform view, float depth, float period, float delay)
    {
        var rest = Vector2.Zero;
        Tween.Float(() =>
        {
            rest = view.AnchoredPosition;
            return 0;
        }, sunk => view.AnchoredPosition = rest - new Vector2(0, sunk), depth, period / 2)
            .SetEase(Ease.Linear).SetLoops(Tween.Endless, LoopKind.BackAndForth).SetDelay(delay).SetTarget(view).SetUnscaled();
    }
}
