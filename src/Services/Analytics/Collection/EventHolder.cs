namespace Services.Analytics;

/// <summary>Keeps all events that the server has not taken yet, oldest first. A file keeps them until the next run of the game.</summary>
public sealed class EventHolder
{
    const int DroppedWhenFull = 50;

    readonly CacheFile _file = new(Constants.CacheEventsFile);
    List<Event> _events;

    public EventHolder() => _events = _file.Read<List<Event>>() ?? [];

    public bool HasPendingEvents => _events.Count > 0;

    public void AddEvent(Event added)
    {
        _events.Add(added);
        if (_events.Count > Constants.MaxPendingEvents)
            _events = _events[DroppedWhenFull..];
        SaveEvents();
    }

    public void SaveEvents() => _file.Write(GrabPendingEvents());

    /// <summary>Copies the events that wait now.</summary>
    public IReadOnlyList<Event> GrabPendingEvents() => [.. _events];

    /// <summary>Removes the events that the server has taken.</summary>
    public void Cleanup(IReadOnlyList<Event> sent)
    {
        var known = new HashSet<string>();
        foreach (var one in sent)
            known.Add(one.Uid);
        _events.RemoveAll(waiting => known.Contains(waiting.Uid));
        SaveEvents();
    }

    internal void Forget()
    {
        _events.Clear();
        _file.Delete();
    }
}
