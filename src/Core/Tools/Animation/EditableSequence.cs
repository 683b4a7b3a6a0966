using Engine;

namespace Varnholt.Tools;

/// <summary>Plays tween sequences one after the other, without a gap; what plays can be replaced or stopped.</summary>
public sealed class EditableSequence
{
    // The first one plays, the others wait.
    readonly Queue<Sequence> _subSequences = new();

    public bool IsPlaying() => _subSequences.Count > 0;

    /// <summary>An empty, paused sequence for <see cref="Set"/> or <see cref="Append"/>.</summary>
    public Sequence CreateSubSequence()
    {
        var sequence = new Sequence();
        sequence.Pause();
        // Also when somebody else kills it, or those that wait would wait for ever.
        sequence.OnKill(() =>
        {
            if (_subSequences.TryPeek(out var playing) && playing == sequence)
                DequeueAndStartNextSubSequence();
        });
        return sequence;
    }

    /// <summary>Plays the sequence instead of all others.</summary>
    public void Set(Sequence sequence)
    {
        Stop();
        Append(sequence);
    }

    /// <summary>Plays the sequence when those before it are done.</summary>
    public void Append(Sequence sequence)
    {
        _subSequences.Enqueue(sequence);
        if (_subSequences.Count == 1)
            sequence.Play();
    }

    /// <summary>Stops where it is; those that wait never play.</summary>
    public void Stop()
    {
        if (_subSequences.Count == 0)
            return;
        var stopped = _subSequences.ToArray();
        _subSequences.Clear();
        foreach (var sequence in stopped)
            sequence.Kill();
    }

    public void DequeueAndStartNextSubSequence()
    {
        _subSequences.TryDequeue(out _);
        if (_subSequences.TryPeek(out var next))
            next.Play();
    }
}
