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
/// Leads an agent: knows the tasks that wait for him, lets him walk to the first of them, and gives him to the station when he is there.
/// He never walks to a task while he serves another one.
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
    readonly ReactiveValue<AgentInteraction> _interaction = new();            // what he does for a station
    readonly ReactiveValue<AgentInteraction> _displayedInteraction = new();   // what he is seen doing
    readonly ReactiveValue<DishKind> _dishKind = new();
    readonly ReactiveValue<CountdownTimer?> _timer = new();
    readonly LinkedList<AgentTask> _queue = [];
    AgentTask? _currentTask;
    AgentTask? _waitingTask;   // brings him back to where he waits
    AgentActionHandle? _activeHandle;

    /// <param name="shared">What all agents do when the level is over. It is seen instead of this agent's own work.</param>
    public AgentController(GameFeatures features, ModifiersContext modifiers, IReadOnlyReactiveValue<AgentInteraction> shared,
        IReadOnlyReactiveValue<bool> inputBlocked)
    {
        _features = features;
        _modifiers = modifiers;
        _hands = new(features);
        var seen = _interaction.CombineLatest(shared, static (own, all) => all > AgentInteraction.None ? all : own);
        var direction = _view.Select(DirectionOf).Switch();
        _disposables.Add(_binding);
        _disposables.Add(seen.Subscribe(interaction => _displayedInteraction.Value = interaction));
        _disposables.Add(shared.Subscribe(TellEnd));
        _disposables.Add(direction.Subscribe(side => _facing.Value = side));
        _disposables.Add(inputBlocked.Subscribe(_ => _view.Value?.Stop()));
    }

    static IObservable<FacingSide> DirectionOf(ServentaAgentView? view) =>
        view == null ? Observable.Never<FacingSide>() : view.MoveDirection;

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

    /// <summary>The tasks that wait for the agent. He walks to the first one; what he serves is not among them any more.</summary>
    public IReadOnlyCollection<AgentTask> Queue => _queue;

    /// <summary>The first task that waits for the agent.</summary>
    public AgentTask? NextTask => _queue.First?.Value;

    /// <summary>True while a station has the agent.</summary>
    public bool IsBusy => _activeHandle != null;

    /// <summary>True while the agent begins nothing. What he has to do waits.</summary>
    public bool IsHeld { get; set; }

    /// <summary>True when one of the agent's tasks leads to a place.</summary>
    /// <param name="by">Where he is or goes before that.</param>
    public bool GoesTo(IPlacement place, IPlacement? by = null)
    {
        var hasBeenThere = by == null || _activeHandle?.Target == by;
        foreach (var task in _queue)
        {
            if (hasBeenThere && task.Target == place)
                return true;
            hasBeenThere |= task.Target == by;
        }
        return false;
    }

    /// <summary>True when the agent can remember no more. What he waits for where he is does not count: he has reached it.</summary>
    bool IsQueueFull
    {
        get
        {
            var limit = _features.IsEnabled(GameFeature.AgentQueues) ? MaxQueueSize : 1;
            var isWaiting = _waitingTask != null && _waitingTask == NextTask;
            return _queue.Count - (isWaiting ? 1 : 0) >= limit;
        }
    }

    /// <param name="isNext">
    /// The task comes before all others, and there is always room for it. It is for an agent who waits at a station, and brings him back
    /// there.
    /// </param>
    public EnqueueResult Enqueue(AgentTask task, bool isNext = false)
    {
        if (!isNext && IsQueueFull)
            return EnqueueResult.DeniedOverflow;
        var last = _queue.Last?.Value.Target ?? _activeHandle?.Target;
        var isRepeated = last != null && last == task.Target;
        if (isRepeated && (task.Flags & AgentTaskFlags.IgnoreSequentialRequests) != 0)
            return EnqueueResult.DeniedDuplicate;
        if (isNext)
        {
            _waitingTask = task;
            _queue.AddFirst(task);
        }
        else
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

    /// <summary>Lets the agent set out for the next task, or gives him to the station when he has arrived.</summary>
    public void Step(double seconds)
    {
        if (_view.Value is not { } view || _activeHandle != null || IsHeld)
            return;
        if (_currentTask == null)
            StartNextTask(view);
        else if (view.IsTargetReached)
            CompleteArrival(_currentTask);
    }

    void StartNextTask(ServentaAgentView view)
    {
        if (NextTask is not { } task)
            return;
        _currentTask = task;
        view.SetTarget(task.Target!.GetAgentCoordinates().Position);
        _dishKind.Value = task.DishKind;
    }

    /// <summary>Gives the agent to the station, which hears of it within its own step.</summary>
    void CompleteArrival(AgentTask task)
    {
        _facing.Value = task.Target!.GetAgentCoordinates().Side;
        var handle = GrantHandle(task);
        _activeHandle = handle;
        var station = task.Owner!;
        var onArrived = task.OnArrived;
        Remove(task);   // who hears of this may take the agent away at once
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
        return new(task.Owner!, task.Target!, _hands, _signals, _interaction, _facing, _view.Value!.SetTarget,
            timer => _timer.Value = timer, OnHandleReleased);
    }

    void OnHandleReleased(AgentActionHandle handle)
    {
        if (_activeHandle == handle)
            _activeHandle = null;
    }

    /// <summary>Stops the agent, frees him from his station and takes all tasks from him.</summary>
    public void Stop(bool emptyHands)
    {
        _view.Value?.Stop();
        _activeHandle?.Dispose();
        _activeHandle = null;
        if (emptyHands)
            _hands.Clear();   // only now, for a machine that loses him may give back what he has put into it
        while (_queue.Last?.Value is { } task)
        {
            Remove(task);
            task.Dispose();
        }
    }

    /// <summary>Takes all tasks from the agent that wait. He finishes what he serves, and goes on to where he was going.</summary>
    public void CancelTasks()
    {
        if (_queue.Count == 0)
            return;
        foreach (var task in (AgentTask[])[.. _queue])
            task.Dispose();
        ClearQueue();
        QueueChanged?.Invoke();
    }

    /// <summary>Does the same as <see cref="CancelTasks"/>, but does not dispose the tasks.</summary>
    public void ClearQueue()
    {
        if (_queue.Count == 0)
            return;
        _queue.Clear();
        _currentTask = null;
        QueueChanged?.Invoke();
    }

    /// <summary>Puts the agent somewhere at once.</summary>
    public void PlaceAt(PlacementSlotPoint point)
    {
        CancelTasks();
        if (_view.Value is not { } view)
            return;
        view.SetPosition(point.Position);
        _facing.Value = point.Side;
    }

    /// <summary>Gives the agent a body in the room, or takes it away.</summary>
    public void BindView(ServentaAgentView? view)
    {
        _binding.Disposable = null;
        _view.Value = view;
        if (view == null)
            return;
        var binding = new CompositeDisposable();
        binding.Add(view.BindModel(new(_hands, _signals, _facing, _displayedInteraction, _dishKind, _timer)));
        var usual = view.DefaultVelocity;
        binding.Add(_modifiers.ObserveModifiedParameter(usual, ModifierKind.Velocity).Subscribe(view.SetVelocity));
        binding.Add(Disposable.Create(() => view.SetVelocity(usual)));
        _binding.Disposable = binding;
    }

    /// <summary>Lets the agent show how the level went.</summary>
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
        _currentTask = null;
        _activeHandle = null;
        _disposables.Dispose();
        Disposed?.Invoke();
    }
}
