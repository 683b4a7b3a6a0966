/*
 * Plays tweens and calls from one list ordered by start. Insert and its kin fill the list and
 * lengthen the sequence; the Tween base then drives it through Show and EndTurn. Both end in Pass,
 * which moves the parts lying between the last moment, _at, and the new one, in either direction.
 */
namespace Engine;

/// <summary>Tweens, pauses and calls along one line of time. Killing it stops them all.</summary>
public sealed class Sequence : Tween
{
    /// <summary>
    /// Lies before 0, so that a call at the very start still counts as ahead.
    /// </summary>
    const double BeforeStart = -1;

    readonly record struct Part(Tween? Tween, Action? Call, double Start)
    {
        public double End => Start + (Tween?.Span ?? 0);
    }

    readonly List<Part> _parts = [];
    double _lastStart;
    double _at = BeforeStart;

    public Sequence() : base(0) { }

    /// <summary>Adds a tween after everything that is there so far.</summary>
    public Sequence Append(Tween tween) => Insert(Length, tween);

    /// <summary>Lets a tween begin together with the one that was appended or inserted last.</summary>
    public Sequence Join(Tween tween) => Insert(_lastStart, tween);

    public Sequence Insert(double seconds, Tween tween)
    {
        tween.IsPart = true;
        Add(new(tween, null, seconds));
        _lastStart = seconds;
        // Takes the span as it is now, so delay and loops of the tween must be set before it is
        // added.
        Length = (float)Math.Max(Length, seconds + tween.Span);
        return this;
    }

    public Sequence AppendPause(float seconds)
    {
        _lastStart = Length;
        Length += seconds;
        return this;
    }

    public Sequence AppendCall(Action call)
    {
        // Leaves _lastStart alone: a Join after it still goes with the last tween.
        Add(new(null, call, Length));
        return this;
    }

    // In order of their start, so that each finds what those before it left.
    void Add(Part part)
    {
        var i = _parts.Count;
        // Parts with the same start keep the order in which they were added.
        while (i > 0 && _parts[i - 1].Start > part.Start)
            i--;
        _parts.Insert(i, part);
    }

    private protected override bool HasPartOf(object target)
    {
        foreach (var part in _parts)
            if (part.Tween?.BelongsTo(target) == true)
                return true;
        return false;
    }

    internal override bool IsOrphan
    {
        get
        {
            if (Target != null)
                return base.IsOrphan;
            var any = false;
            foreach (var part in _parts)
            {
                if (part.Tween is not { } tween)
                    continue;
                if (!tween.IsOrphan)
                    return false;
                any = true;
            }
            // Without a target of its own, it is an orphan only when it has tweens and they all
            // are.
            return any;
        }
    }

    private protected override void Show(float at)
    {
        // An ease may overshoot, hence the clamp. An endless length cannot be scaled.
        if (HasEase && float.IsFinite(Length))
            at = Math.Clamp(Phase(at, Ease.Linear) * Length, 0, Length);
        Pass(at);
    }

    private protected override void EndTurn(int turn)
    {
        Pass(IsBackwards(turn) ? 0 : Length);
        if (LoopKind == LoopKind.Restart)
            Return();
    }

    private protected override void Return()
    {
        // Backwards, so that the earliest part has the last word on a shared value.
        for (var i = _parts.Count - 1; i >= 0; i--)
            _parts[i].Tween?.Rewind();
        _at = BeforeStart;
    }

    private protected override void KillParts()
    {
        foreach (var part in _parts)
            part.Tween?.Kill();
    }

    void Pass(double to)
    {
        var from = _at;
        _at = to;
        if (to >= from)
        {
            for (var i = 0; i < _parts.Count && IsActive; i++)
            {
                var part = _parts[i];
                // A call at 1 runs in the pass from 0.5 to 1, and not again in the one from 1.
                if (part.Start > to || part.End <= from)
                    continue;
                Call(part.Call);
                part.Tween?.AdvanceTo(to - part.Start);
            }
            return;
        }
        for (var i = _parts.Count - 1; i >= 0 && IsActive; i--)
        {
            var part = _parts[i];
            if (part.Start > from || part.End <= to)
                continue;
            Call(part.Call);
            // A part that starts after the new moment goes back to its beginning.
            part.Tween?.AdvanceTo(Math.Max(0, to - part.Start));
        }
    }
}
