using System.Reactive.Concurrency;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Equipment;

namespace Game.World;

/// <summary>
/// An agent who has come, for the station that asked for him: nobody else uses him until the station disposes this.
/// </summary>
public sealed class AgentActionHandle : IDisposable
{
    IObserver<IAgentSignal>? _signals;
    ReactiveValue<AgentInteraction>? _interaction;
    ReactiveValue<FacingSide>? _facing;
    Action<CountdownTimer?>? _timerShown;
    Action<Vector3, Action?>? _moveTo;
    CompositeDisposable? _ownedDisposables;

    public AgentActionHandle(IStation owner, IPlacement target, IAgentHands hands, IObserver<IAgentSignal> signals,
        ReactiveValue<AgentInteraction> interaction, ReactiveValue<FacingSide> facing, Action<Vector3, Action?> moveTo,
        Action<CountdownTimer?> timerShown, Action<AgentActionHandle> released)
    {
        (Owner, Target, Hands) = (owner, target, hands);
        (_signals, _interaction, _facing, _moveTo, _timerShown) = (signals, interaction, facing, moveTo, timerShown);
        Disposed += released;
    }

    /// <summary>Raised once.</summary>
    public event Action<AgentActionHandle>? Disposed;

    public bool IsDisposed { get; private set; }

    // A disposed handle has forgotten the next three.

    public IStation Owner { get; set; }

    public IPlacement Target { get; set; }

    public IAgentHands Hands { get; set; }

    /// <summary>Walks there, tells the station, and turns to the side of the place.</summary>
    public void MoveTo(PlacementSlotPoint point, Action<AgentActionHandle>? onArrived = null) => MoveTo(point.Position, handle =>
    {
        onArrived?.Invoke(handle);
        if (!IsDisposed)
            SetFacing(point.Side);
    });

    public void MoveTo(Vector3 position, Action<AgentActionHandle>? onArrived = null)
    {
        ThrowIfDisposed();
        _moveTo!(position, onArrived == null ? null : () => Report(onArrived));
    }

    void Report(Action<AgentActionHandle> onArrived)
    {
        if (IsDisposed)
            return;
        Owner.Scheduler.Schedule(() =>
        {
            if (!IsDisposed)
                onArrived(this);
        });
    }

    /// <summary>The handle, once, after so many seconds of play.</summary>
    public IObservable<AgentActionHandle> Wait(double seconds)
    {
        ThrowIfDisposed();
        var timer = new ObservableCountdownTimer(seconds);
        AddDisposable(timer);
        return WhenOver(timer, Owner.Scheduler);
    }

    public IObservable<AgentActionHandle> WaitOneSecond() => Wait(1);

    /// <summary>As <see cref="Wait"/>, with the time shown over the agent.</summary>
    public IObservable<AgentActionHandle> RunTimer(double seconds, IScheduler? scheduler = null, TimerModification modified = TimerModification.None)
    {
        ThrowIfDisposed();
        var timer = new ObservableCountdownTimer(seconds) { IsModified = modified };
        RunTimer(timer);
        return WhenOver(timer, scheduler);
    }

    /// <summary>Shows a timer over the agent, and ends it with the handle.</summary>
    public void RunTimer(CountdownTimer timer)
    {
        AddDisposable(timer);
        _timerShown!(timer);
    }

    IObservable<AgentActionHandle> WhenOver(ObservableCountdownTimer timer, IScheduler? scheduler) =>
        timer.ObserveCompleted(scheduler).Take(1).Where(_ => !IsDisposed).Select(_ => this);

    public void SetInteraction(AgentInteraction interaction)
    {
        ThrowIfDisposed();
        _interaction!.Value = interaction;
    }

    public void SetFacing(FacingSide side)
    {
        ThrowIfDisposed();
        _facing!.Value = side;
    }

    public void SendSignal(IAgentSignal signal)
    {
        ThrowIfDisposed();
        _signals!.OnNext(signal);
    }

    /// <summary>Disposed with the handle.</summary>
    public void AddDisposable(IDisposable disposable)
    {
        ThrowIfDisposed();
        (_ownedDisposables ??= []).Add(disposable);
    }

    public void Dispose()
    {
        if (IsDisposed)
            return;
        _ownedDisposables?.Dispose();
        SetInteraction(AgentInteraction.None);
        IsDisposed = true;
        Disposed?.Invoke(this);
        (Owner, Target, Hands) = (null!, null!, null!);
        _timerShown?.Invoke(null);
        (_timerShown, _moveTo, _signals, _interaction, _facing, Disposed) = (null, null, null, null, null, null);
    }

    void ThrowIfDisposed()
    {
        if (IsDisposed)
            throw new InvalidOperationException("Disposed!");
    }
}
