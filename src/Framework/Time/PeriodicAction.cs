using System.Reactive.Disposables;

namespace SVCore;

/// <summary>Schedules an action again after each call.</summary>
sealed class PeriodicAction : IDisposable
{
    readonly IGameClock _clock;
    readonly TimeSpan _period;
    readonly Action _action;
    IDisposable _next;
    bool _isDisposed;

    public PeriodicAction(IGameClock clock, TimeSpan period, Action action)
    {
        (_clock, _period, _action) = (clock, period, action);
        _next = clock.Schedule(clock.Now + period, Run);
    }

    void Run()
    {
        _action();
        // The action may have disposed this, or cleared the clock.
        if (!_isDisposed && _next is not ICancelable { IsDisposed: true })
            _next = _clock.Schedule(_clock.Now + _period, Run);
    }

    public void Dispose()
    {
        _isDisposed = true;
        _next.Dispose();
    }
}
