using System.Reactive.Disposables;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// Actions in the order of their time. Looking for due ones costs nothing while none is. When the clock is set back to before an action
/// was scheduled, it comes at once: whoever waits reckoned with a time that was wrong, and looks anew.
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
        var entry = _entries.First;
        if (entry == null)
            return;
        var now = timeSource();
        var isSetBack = now < _lastScheduled;
        while (entry?.List != null && (isSetBack || entry.Value.Due <= now))
        {
            var next = entry.Next;
            if (!entry.Value.IsDue(now))
            {
                entry = next;
                continue;
            }
            try
            {
                entry.Value.Action?.Invoke();
                // An action that took itself or everything out may have done more: the others wait for the next tick.
                if (entry.List == null)
                    return;
            }
            catch (Exception error)
            {
                Prod.LogException(error);
            }
            entry.List?.Remove(entry);
            entry = next;
        }
        if (isSetBack && entry == null)
            _lastScheduled = now;   // all have been looked at
    }

    public void Clear() => _entries.Clear();

    sealed class Handle(LinkedListNode<DueAction> entry) : ICancelable
    {
        public bool IsDisposed => entry.List == null;

        public void Dispose() => entry.List?.Remove(entry);
    }
}
