using Engine;

namespace Varnholt.Tools;

/// <summary>Plays tween sequences one after the other, without a gap; what plays can be replaced or stopped.</summary>
public sealed class EditableSequence
{
    // The first one plays, the others wait.
    readonly List<Sequence> _subSequences = [];

    public bool IsPlaying() => _subSequences.Count > 0;

    /// <summary>An empty, paused sequence for <see cref="Set"/> or <see cref="Append"/>.</summary>
    public Sequence CreateSubSequence()
    {
        var sequence = new Sequence();
        sequence.Pause();
        // Also when somebody else kills it, or those that wait would wait for ever.
        sequence.OnKill(() =>
        {
            if (_subSequences.IndexOf(sequence) == 0)
                DequeueAndStartNextSubSequence();
            else
                _subSequences.Remove(sequence);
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
        if (!sequence.IsActive)
            return;
        _subSequences.Add(sequence);
        if (_subSequences.Count == 1)
            sequence.Play();
    }

    /// <summary>Stops the present sequence where it is; those that wait never play.</summary>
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
        if (_subSequences.Count > 0)
            _subSequences.RemoveAt(0);
        if (_subSequences.Count > 0)
            _subSequences[0].Play();
    }
}
