/*
 * Keeps one shared list of tweens and advances the playing ones on each Update. Add only appends
 * and Kill only ends tweens in place; the list is compacted at the end of Update, so indices stay
 * put while tweens add or kill others. ValueTween reads its start through a getter and writes
 * mixes of start and goal through a setter.
 */
namespace Engine;

/// <summary>All tweens that run or are paused, moved once a frame.</summary>
static class Tweens
{
    static readonly List<Tween> _running = [];

    static Tweens() => GameLoop.OnReset(_running.Clear);

    public static void Add(Tween tween)
    {
        // A tween listed twice would advance twice a frame.
        if (tween.IsListed || tween.IsPart)
            return;
        tween.IsListed = true;
        _running.Add(tween);
    }

    public static void Update()
    {
        // Those that begin meanwhile start from here and move with the next frame.
        var count = _running.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = _running[i];
            if (tween.IsPart)
                continue;
            if (!tween.IsPlaying)
            {
                if (tween.IsActive && tween.IsOrphan)
                    tween.Kill();
                continue;
            }
            try
            {
                tween.Advance();
            }
            catch (Exception e)
            {
                Log.Exception(e, tween.Target);
                // Killed, it cannot throw again next frame, and the rest still move.
                tween.Kill();
            }
        }
        // Closes gaps in order: of A, dead B, C, C moves to index 1, kept ends at 2 and one entry
        // is cut.
        var kept = 0;
        for (var i = 0; i < _running.Count; i++)
        {
            var tween = _running[i];
            // A paused one stays, so that it can be killed with its target.
            if (tween.IsActive && !tween.IsPart)
                _running[kept++] = tween;
            else
                tween.IsListed = false;
        }
        _running.RemoveRange(kept, _running.Count - kept);
    }

    public static bool Kill(object target, bool complete)
    {
        var any = false;
        var count = _running.Count;
        // Tweens added during a kill are spared; the second bound holds if the list is cleared
        // meanwhile.
        for (var i = 0; i < count && i < _running.Count; i++)
        {
            var tween = _running[i];
            if (!tween.IsActive || tween.IsPart || !tween.BelongsTo(target))
                continue;
            tween.Kill(complete);
            any = true;
        }
        return any;
    }

    public static bool IsAny(object target)
    {
        foreach (var tween in _running)
            if (tween.IsActive && !tween.IsPart && tween.BelongsTo(target))
                return true;
        return false;
    }
}

sealed class ValueTween<T>(Func<T> get, Action<T> set, T to, float seconds, Func<T, T, float, T> mix) : Tween(seconds)
{
    T _from = default!;

    /// <summary>
    /// Read at the beginning, not at construction, so changes made in between count.
    /// </summary>
    private protected override void Begin() => _from = get();

    private protected override void Show(float at) => set(mix(_from, to, Phase(at, Easing.Default)));
}
