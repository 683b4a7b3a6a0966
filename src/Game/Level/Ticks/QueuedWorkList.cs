using System.Reactive.Disposables;
using Engine;

namespace Game.Level;

/// <summary>Values that wait for a tick, whatever their type is.</summary>
interface IQueuedWork
{
    /// <param name="runsNewWorkAtOnce">Values that come meanwhile are handed over too, and do not wait for the next tick.</param>
    void RunAll(bool runsNewWorkAtOnce);
}

/// <summary>Values of one type that wait for a tick, each with the action that takes it.</summary>
sealed class QueuedWorkList<T> : IQueuedWork
{
    readonly List<(ICancelable Cancelable, Action<T> Action, T State)> _entries = [];

    public void Add(ICancelable cancelable, Action<T> action, T state) => _entries.Add((cancelable, action, state));

    public void RunAll(bool runsNewWorkAtOnce)
    {
        var known = _entries.Count;
        var ran = 0;
        for (; ran < _entries.Count && (ran < known || runsNewWorkAtOnce); ran++)
        {
            var (cancelable, action, state) = _entries[ran];
            if (cancelable.IsDisposed)
                continue;
            try
            {
                action(state);
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
        }
        _entries.RemoveRange(0, ran);
    }
}
