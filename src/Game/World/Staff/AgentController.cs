using System.Reactive.Concurrency;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Boosts;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.World;

/// <summary>
/// One agent of the simulation: the tasks that wait for him, the way to the first of them, and the station that has him
/// when he is there. He never walks and serves at the same time.
/// </summary>
public sealed class AgentController : IDisposable
{
    public const int MaxQueueSize = 4;

    readonly GameFeatures _features;
    readonly ModifiersContext _modifiers;
    readonly AgentHands _hands;
    readonly CompositeDisposable _disposables = [];
    readonly SerialDisposable _binding = new();
    readonly ReactiveValue<ServentaAgentView?> _view = new();
    readonly Emitter<IAgentSignal> _signals = new();
    readonly ReactiveValue<FacingSide> _facing = new();
    readonly ReactiveValue<AgentInteraction> _interaction = new(), _displayedInteraction = new();
    readonly ReactiveValue<DishKind> _dishKind = new();
    readonly ReactiveValue<CountdownTimer?> _timer = new();
    readonly LinkedList<AgentTask> _queue = [];
    AgentTask? _currentTask;
    AgentActionHandle? _activeHandle;

    /// <param name="shared">What all agents do; goes before his own work.</param>
    public AgentController(GameFeatures features, ModifiersContext modifiers, IReadOnlyReactiveValue<AgentInteraction> shared, IReadOnlyReactiveValue<bool> inputBlocked)
    {
        (_features, _modifiers, _hands) = (features, modifiers, new(features));
        _disposables.Add(_binding);
        _disposables.Add(_interaction.CombineLatest(shared, static (own, all) => all > AgentInteraction.None ? all : own)
            .Subscribe(seen => _displayedInteraction.Value = seen));
        _disposables.Add(shared.Subscribe(TellEnd));
        _disposables.Add(_view.Select(static view => (IObservable<FacingSide>?)view?.MoveDirection ?? Observable.Never<FacingSide>()).Switch().Subscribe(side => _facing.Value = side));
        _disposables.Add(inputBlocked.Subscribe(_ => _view.Value?.Stop()));
    }

    public enum EnqueueResult
    {
        Success = 0,
        DeniedDuplicate = 1,
        DeniedOverflow = 2,
    }

    public event Action? QueueChanged;

    public event Action? Disposed;

    public IReadOnlyReactiveValue<ServentaAgentView?> View => _view;

    public IReadOnlyReactiveValue<DishKind> DishKind => _dishKind;

    public IAgentHands Hands => _hands;

    /// <summary>The first is the one to which he walks. What he serves is not in it any more.</summary>
    public IReadOnlyCollection<AgentTask> Queue => _queue;

    /// <summary>A station has him.</summary>
    public bool IsBusy => _activeHandle != null;

    public EnqueueResult Enqueue(AgentTask task)
    {
        if (_queue.Count >= (_features.IsEnabled(GameFeature.AgentQueues) ? MaxQueueSize : 1))
            return EnqueueResult.DeniedOverflow;
        var last = _queue.Last?.Value.Target ?? _activeHandle?.Target;
        if ((task.Flags & AgentTaskFlags.IgnoreSequentialRequests) != 0 && last != null && last == task.Target)
            return EnqueueResult.DeniedDuplicate;
        _queue.AddLast(task);
        task.Disposed += Remove;
        QueueChanged?.Invoke();
        return EnqueueResult.Success;
    }

    /// <summary>Takes the task out without disposing it.</summary>
    public void Remove(AgentTask task)
    {
        if (_currentTask == task)
            _currentTask = null;
        if (_queue.Remove(task))
            QueueChanged?.Invoke();
    }

    /// <summary>One step of the model: sets out for the next task, or has arrived.</summary>
    public void Step(double seconds)
    {
        if (_view.Value is not { } view || _activeHandle != null)
            return;
        if (_currentTask == null)
            StartNextTask(view);
        else if (view.IsTargetReached)
            CompleteArrival(_currentTask);
    }

    void StartNextTask(ServentaAgentView view)
    {
        if (_queue.First?.Value is not { } task)
            return;
        _currentTask = task;
        view.SetTarget(task.Target!.GetAgentCoordinates().Position);
        _dishKind.Value = task.DishKind;
    }

    /// <summary>The station gets the agent within its own step.</summary>
    void CompleteArrival(AgentTask task)
    {
        _facing.Value = task.Target!.GetAgentCoordinates().Side;
        var handle = _activeHandle = GrantHandle(task);
        var (station, onArrived) = (task.Owner!, task.OnArrived);
        Remove(task);   // whoever hears of it may take him away at once
        task.Dispose();
        station.Scheduler.Schedule(() =>
        {
            if (handle.IsDisposed)
                return;
            if (onArrived == null)
                handle.Dispose();
            else
                onArrived(handle);
        });
    }

    public AgentActionHandle GrantHandle(AgentTask task)
    {
        if (_activeHandle != null)
            throw new InvalidOperationException("Serventa token already taken");
        return new(task.Owner!, task.Target!, _hands, _signals, _interaction, _facing, _view.Value!.SetTarget, timer => _timer.Value = timer, OnHandleReleased);
    }

    void OnHandleReleased(AgentActionHandle handle)
    {
        if (_activeHandle == handle)
            _activeHandle = null;
    }

    /// <summary>Takes everything from him that he was about to do.</summary>
    public void Stop(bool emptyHands)
    {
        _view.Value?.Stop();
        _activeHandle?.Dispose();
        _activeHandle = null;
        if (emptyHands)
            _hands.Clear();   // only now, for a machine may give back what he has put into it
        while (_queue.Last?.Value is { } task)
        {
            Remove(task);
            task.Dispose();
        }
    }

    /// <summary>He finishes what he serves, and goes on to where he was going.</summary>
    public void CancelTasks()
    {
        if (_queue.Count == 0)
            return;
        foreach (var task in (AgentTask[])[.. _queue])
            task.Dispose();
        ClearQueue();
        QueueChanged?.Invoke();
    }

    /// <summary>As <see cref="CancelTasks"/>, but the tasks stay usable.</summary>
    public void ClearQueue()
    {
        if (_queue.Count == 0)
            return;
        _queue.Clear();
        _currentTask = null;
        QueueChanged?.Invoke();
    }

    /// <summary>Puts him somewhere at once.</summary>
    public void PlaceAt(PlacementSlotPoint point)
    {
        CancelTasks();
        if (_view.Value is not { } view)
            return;
        view.SetPosition(point.Position);
        _facing.Value = point.Side;
    }

    /// <summary>Gives him a body, or takes it away.</summary>
    public void BindView(ServentaAgentView? view)
    {
        _binding.Disposable = null;
        _view.Value = view;
        if (view == null)
            return;
        var binding = new CompositeDisposable { view.BindModel(new(_hands, _signals, _facing, _displayedInteraction, _dishKind, _timer)) };
        var usual = view.DefaultVelocity;
        binding.Add(_modifiers.ObserveModifiedParameter(usual, ModifierKind.Velocity).Subscribe(view.SetVelocity));
        binding.Add(Disposable.Create(() => view.SetVelocity(usual)));
        _binding.Disposable = binding;
    }

    void TellEnd(AgentInteraction shared)
    {
        if (shared == AgentInteraction.Victory)
            _signals.OnNext(AgentVictorySignal.Instance);
        else if (shared == AgentInteraction.Failure)
            _signals.OnNext(AgentFailureSignal.Instance);
    }

    public void Dispose()
    {
        if (_disposables.IsDisposed)
            return;
        while (_queue.Last?.Value is { } task)
            Remove(task);
        (_currentTask, _activeHandle) = (null, null);
        _disposables.Dispose();
        Disposed?.Invoke();
    }
}
