using System.Reactive.Disposables;
using Engine;

namespace Game.Level;

/// <summary>Values of any one type that wait for a tick.</summary>
interface IQueuedWork
{
    void RunAll(bool runsNewWorkAtOnce);
}

sealed class QueuedWorkList<T> : IQueuedWork
{
    readonly List<(ICancelable Cancelable, Action<T> Action, T State)> _entries = [];

    public void Add(ICancelable cancelable, Action<T> action, T state) => _entries.Add((cancelable, action, state));

    public void RunAll(bool runsNewWorkAtOnce)
    {
        var (ran, known) = (0, _entries.Count);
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
