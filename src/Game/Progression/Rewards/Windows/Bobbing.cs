using Engine;

namespace Game.Progression;

static class Bobbing
{
    /// <summary>Lets a view sink and rise after a delay, from where it is then, until its tweens are killed.</summary>
    public static void Begin(RectTransform view, float depth, float period, float delay)
    {
        var rest = Vector2.Zero;
        Tween.Float(FindRest, Sink, depth, period / 2)
            .SetEase(Ease.Linear).SetLoops(Tween.Endless, LoopKind.BackAndForth).SetDelay(delay).SetTarget(view).SetUnscaled();

        float FindRest()
        {
            rest = view.AnchoredPosition;
            return 0;
        }

        void Sink(float sunk) => view.AnchoredPosition = rest - new Vector2(0, sunk);
    }
}
