using System.Reactive.Disposables;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>
/// Calls actions when their time has come. When the clock is set back to before an action was scheduled, the action is called at once: it
/// was planned by a wrong time, and can look at the new one.
/// </summary>
public sealed class DueActionQueue(Func<DateTime> timeSource)
{
    readonly record struct DueAction(DateTime Due, DateTime Scheduled, Action? Action)
    {
        public bool IsDue(DateTime now) => Due <= now || Scheduled > now;
    }

    readonly LinkedList<DueAction> _entries = new();
    DateTime _lastScheduled;

    /// <summary>Actions of the same time keep the order in which they were scheduled.</summary>
    public IDisposable Schedule(DateTime due, Action? action)
    {
        var now = timeSource();
        if (now > _lastScheduled)
            _lastScheduled = now;
        var later = _entries.First;
        while (later != null && later.Value.Due <= due)
            later = later.Next;
        var entry = new LinkedListNode<DueAction>(new(due, now, action));
        if (later == null)
            _entries.AddLast(entry);
        else
            _entries.AddBefore(later, entry);
        return new Handle(entry);
    }

    public void Tick()
    {
        if (_entries.First is not { } first)
            return;
        var now = timeSource();
        var isSetBack = now < _lastScheduled;
        if (first.Value.Due > now && !isSetBack)
            return;
        foreach (var entry in FindDue(now))
        {
            // When an action has taken itself or the next one out of the queue, the others wait for the next tick.
            if (entry.List == null)
                return;
            entry.Value.Action.TryCatchCall();
            if (entry.List == null)
                return;
            _entries.Remove(entry);
        }
        if (isSetBack)
            _lastScheduled = now;
    }

    /// <summary>
    /// Finds all due actions before any is called. Those that they schedule wait for the next tick, even if they are due.
    /// </summary>
    List<LinkedListNode<DueAction>> FindDue(DateTime now)
    {
        var due = new List<LinkedListNode<DueAction>>();
        for (var entry = _entries.First; entry != null; entry = entry.Next)
            if (entry.Value.IsDue(now))
                due.Add(entry);
        return due;
    }

    public void Clear() => _entries.Clear();

    sealed class Handle(LinkedListNode<DueAction> entry) : ICancelable
    {
        public bool IsDisposed => entry.List == null;

        public void Dispose() => entry.List?.Remove(entry);
    }
}
