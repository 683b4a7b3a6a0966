using System.Reactive.Disposables;
using Engine;
using Game.Boosts;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Varnholt.Tools.EnumExtensions;

namespace Game.World;

/// <summary>
/// Has the agents of the restaurant, and gives them what stations want of them. While a level is over or equipment is
/// being changed nobody takes a task.
/// </summary>
public sealed class AgentManager : IDisposable
{
    readonly List<AgentController> _controllers = [];   // by type
    readonly ReactiveValue<bool> _inputBlocked = new();
    readonly CompositeDisposable _disposables = [];
    GameEvents _events = null!;
    bool _isUpgrading;

    /// <summary>What all agents are seen doing when a level is over.</summary>
    public ReactiveValue<AgentInteraction> SharedInteraction { get; } = new();

    public IReadOnlyReactiveValue<bool> IsInputBlocked => _inputBlocked;

    /// <summary>None before the start.</summary>
    public IAgentHands? WaiterHands => _controllers.Count > 0 ? Of(AgentType.Waiter).Hands : null;

    public void Initialize(GameEvents events, GameFeatures features, ModifiersContext modifiers)
    {
        _events = events;
        foreach (var subscription in (ReadOnlySpan<IDisposable>)[
            events.OnPreLevelCompleted.AddListener(end =>
            {
                Stop(emptyHands: false);
                ShowEnd(end.IsSuccess);
            }),
            events.OnLevelCompleted.AddListener(result =>
            {
                if (!result.Reason.IsUserQuit())
                    ShowEnd(result.IsCompleted);
            }),
            events.OnSessionStart.AddListener(GoOn),
            events.OnSecondChanceUsed.AddListener(GoOn),
            events.OnEquipmentUpgradeBegin.AddListener(() => SetUpgrading(true)),
            events.OnEquipmentUpgradeComplete.AddListener(() => SetUpgrading(false)),
            events.OnAgentSpawned.AddListener(spawn => Of(spawn.Agent).BindView(spawn.View)),
            events.OnAgentDestroyed.AddListener(gone => Lose(gone.Agent, gone.View)),
            SharedInteraction.Subscribe(_ => UpdateBlock())])
            _disposables.Add(subscription);
        foreach (var agent in EnumTools<AgentType>.Values)
            _controllers.Add(Create(agent, features, modifiers));
    }

    AgentController Create(AgentType agent, GameFeatures features, ModifiersContext modifiers)
    {
        var controller = new AgentController(features, modifiers, SharedInteraction, _inputBlocked);
        controller.QueueChanged += () => _events.OnServentaQueueChanged.Invoke(new(agent, controller.Queue));
        controller.Disposed += () => _events.OnServentaQueueChanged.Invoke(new(agent, []));
        controller.BindView(ServentaAgentView.Views.GetValueOrDefault(agent));
        return controller;
    }

    /// <summary>When a room is exchanged, his new body may be there before the old one goes.</summary>
    void Lose(AgentType agent, ServentaAgentView view)
    {
        if (Of(agent).View.Value == view)
            Of(agent).BindView(ServentaAgentView.Views.GetValueOrDefault(agent));
    }

    void ShowEnd(bool isSuccess) => SharedInteraction.Value = isSuccess ? AgentInteraction.Victory : AgentInteraction.Failure;

    void GoOn() => SharedInteraction.Value = AgentInteraction.None;

    void SetUpgrading(bool isUpgrading)
    {
        _isUpgrading = isUpgrading;
        UpdateBlock();
    }

    void UpdateBlock() => _inputBlocked.Value = _isUpgrading || SharedInteraction.Value is AgentInteraction.Victory or AgentInteraction.Failure;

    AgentController Of(AgentType agent) => _controllers[(int)agent];

    /// <summary>One step of every agent.</summary>
    public void FixedStep(double seconds)
    {
        foreach (var controller in _controllers)
            controller.Step(seconds);
    }

    /// <summary>False when the task is refused; it stays the caller's then, who disposes it.</summary>
    public bool TrySubmit(AgentTask task)
    {
        if (_inputBlocked.Value)
            return false;
        var result = Of(task.Agent).Enqueue(task);
        if (result == AgentController.EnqueueResult.DeniedOverflow)
            _events.OnServentaQueueDepleted.Invoke(task);
        return result == AgentController.EnqueueResult.Success;
    }

    /// <summary>Stops everybody and takes their tasks away.</summary>
    public void Stop(bool emptyHands)
    {
        foreach (var controller in _controllers)
            controller.Stop(emptyHands);
    }

    public void CancelAllTasks()
    {
        foreach (var controller in _controllers)
            controller.CancelTasks();
    }

    public void ClearQueue(AgentType agent) => Of(agent).ClearQueue();

    /// <summary>Takes the task out of the queue without disposing it.</summary>
    public void RemoveTask(AgentTask task) => Of(task.Agent).Remove(task);

    public void PlaceAgent(AgentType agent, PlacementSlotPoint point) => Of(agent).PlaceAt(point);

    /// <summary>A station has him.</summary>
    public bool IsBusy(AgentType agent) => Of(agent).IsBusy;

    /// <summary>He is busy, or on his way to something.</summary>
    public bool HasWork(AgentType agent) => IsBusy(agent) || Of(agent).Queue.Count > 0;

    /// <summary>None while he has no body.</summary>
    public ServentaAgentView? GetAgentView(AgentType agent) => (int)agent < _controllers.Count ? Of(agent).View.Value : null;

    public void Dispose()
    {
        _disposables.Dispose();
        foreach (var controller in _controllers)
            controller.Dispose();
        _controllers.Clear();
        SharedInteraction.Dispose();
        _inputBlocked.Dispose();
    }
}
