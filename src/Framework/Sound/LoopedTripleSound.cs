using Engine;

namespace SVCore;

/// <summary>
/// A sound with a beginning, a middle that is repeated, and an end. Its owner plays the parts, and <see cref="SoundController.Follow"/>
/// ticks them.
/// </summary>
public sealed class LoopedTripleSound
{
    readonly SoundFader[] _parts = [];
    bool _cleanUpMode, _initiated;

    /// <param name="events">The beginning, the middle and the end. With another number of events the sound stays silent.</param>
    /// <param name="cleanUpMode">Releases the sounds as soon as all three are silent.</param>
    public LoopedTripleSound(SoundController controller, IReadOnlyList<EventReference> events, bool cleanUpMode)
    {
        if (events.Count != 3)
            return;
        _parts = [new(events[0]), new(events[1]), new(events[2])];
        foreach (var part in _parts)
            part.Create(controller);
        _cleanUpMode = cleanUpMode;
        _initiated = true;
    }

    public SoundFader? Intro => Part(0);

    public SoundFader? Loop => Part(1);

    public SoundFader? Outro => Part(2);

    public bool IsActive => Array.Exists(_parts, static part => part.State != SoundFaderState.Silent);

    public bool IsReleased => !Array.Exists(_parts, static part => part.Instance.IsValid);

    public void Tick()
    {
        if (!_initiated)
            return;
        foreach (var part in _parts)
            part.Tick();
        if (!_cleanUpMode || IsActive)
            return;
        foreach (var part in _parts)
            part.Release();
        _cleanUpMode = false;
        _initiated = false;
    }

    SoundFader? Part(int index) => _parts.Length == 0 ? null : _parts[index];
}
