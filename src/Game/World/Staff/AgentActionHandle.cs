using System.Reactive.Concurrency;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Equipment;

namespace Game.World;

/// <summary>
/// Gives an agent who has arrived to the station that asked for him. Nobody else uses him until the station disposes this.
/// </summary>
public sealed class AgentActionHandle : IDisposable
{
    // Null once this is disposed.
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
        Owner = owner;
        Target = target;
        Hands = hands;
        _signals = signals;
        _interaction = interaction;
        _facing = facing;
        _moveTo = moveTo;
        _timerShown = timerShown;
        Disposed += released;
    }

    /// <summary>Raised once, when the agent is free again.</summary>
    public event Action<AgentActionHandle>? Disposed;

    public bool IsDisposed { get; private set; }

    // A disposed handle has forgotten the next three.

    /// <summary>The station that has the agent.</summary>
    public IStation Owner { get; set; }

    public IPlacement Target { get; set; }

    public IAgentHands Hands { get; set; }

    /// <summary>Lets the agent walk to a place. There he tells the station, and turns to the side of the place.</summary>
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

    /// <summary>Tells the station once, after some seconds of play.</summary>
    public IObservable<AgentActionHandle> Wait(double seconds)
    {
        ThrowIfDisposed();
        var timer = new ObservableCountdownTimer(seconds);
        AddDisposable(timer);
        return WhenOver(timer, Owner.Scheduler);
    }

    public IObservable<AgentActionHandle> WaitOneSecond() => Wait(1);

    /// <summary>Does the same as <see cref="Wait"/>, and shows the time over the agent.</summary>
    public IObservable<AgentActionHandle> RunTimer(double seconds, IScheduler? scheduler = null,
        TimerModification modified = TimerModification.None)
    {
        ThrowIfDisposed();
        var timer = new ObservableCountdownTimer(seconds) { IsModified = modified };
        RunTimer(timer);
        return WhenOver(timer, scheduler);
    }

    /// <summary>Shows a timer over the agent. It ends with this handle.</summary>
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

    /// <summary>Adds something that is disposed together with this handle.</summary>
    public void AddDisposable(IDisposable disposable)
    {
        ThrowIfDisposed();
        _ownedDisposables ??= [];
        _ownedDisposables.Add(disposable);
    }

    public void Dispose()
    {
        if (IsDisposed)
            return;
        _ownedDisposables?.Dispose();
        SetInteraction(AgentInteraction.None);
        IsDisposed = true;
        Disposed?.Invoke(this);
        Owner = null!;
        Target = null!;
        Hands = null!;
        _timerShown?.Invoke(null);
        _timerShown = null;
        _moveTo = null;
        _signals = null;
        _interaction = null;
        _facing = null;
        Disposed = null;
    }

    void ThrowIfDisposed()
    {
        if (IsDisposed)
            throw new InvalidOperationException("Disposed!");
    }
}
