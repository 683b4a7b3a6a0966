using System.Reactive.Disposables;
using Engine;
using Game.Boosts;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Varnholt.Tools.EnumExtensions;

namespace Game.World;

/// <summary>
/// Leads all agents of the restaurant, and gives them the tasks that stations have for them. Nobody takes a task when the level is over
/// or while equipment is being upgraded.
/// </summary>
public sealed class AgentManager : IDisposable
{
    readonly List<AgentController> _controllers = [];   // in the order of AgentType
    readonly ReactiveValue<bool> _inputBlocked = new();
    readonly CompositeDisposable _disposables = [];
    GameEvents _events = null!;
    bool _isUpgrading;

    /// <summary>What all agents are seen doing when a level is over.</summary>
    public ReactiveValue<AgentInteraction> SharedInteraction { get; } = new();

    public IReadOnlyReactiveValue<bool> IsInputBlocked => _inputBlocked;

    /// <summary>The hands of the waiter. Null before <see cref="Initialize"/>.</summary>
    public IAgentHands? WaiterHands => _controllers.Count > 0 ? Of(AgentType.Waiter).Hands : null;

    public void Initialize(GameEvents events, GameFeatures features, ModifiersContext modifiers)
    {
        _events = events;
        Follow(events);
        _disposables.Add(SharedInteraction.Subscribe(_ => UpdateBlock()));
        foreach (var agent in EnumTools<AgentType>.Values)
            _controllers.Add(Create(agent, features, modifiers));
    }

    void Follow(GameEvents events)
    {
        _disposables.Add(events.OnPreLevelCompleted.AddListener(end =>
        {
            Stop(emptyHands: false);
            ShowEnd(end.IsSuccess);
        }));
        _disposables.Add(events.OnLevelCompleted.AddListener(result =>
        {
            if (!result.Reason.IsUserQuit())
                ShowEnd(result.IsCompleted);
        }));
        _disposables.Add(events.OnSessionStart.AddListener(GoOn));
        _disposables.Add(events.OnSecondChanceUsed.AddListener(GoOn));
        _disposables.Add(events.OnEquipmentUpgradeBegin.AddListener(() => SetUpgrading(true)));
        _disposables.Add(events.OnEquipmentUpgradeComplete.AddListener(() => SetUpgrading(false)));
        _disposables.Add(events.OnAgentSpawned.AddListener(spawn => Of(spawn.Agent).BindView(spawn.View)));
        _disposables.Add(events.OnAgentDestroyed.AddListener(gone => Lose(gone.Agent, gone.View)));
    }

    AgentController Create(AgentType agent, GameFeatures features, ModifiersContext modifiers)
    {
        var controller = new AgentController(features, modifiers, SharedInteraction, _inputBlocked);
        controller.QueueChanged += () => _events.OnServentaQueueChanged.Invoke(new(agent, controller.Queue));
        controller.Disposed += () => _events.OnServentaQueueChanged.Invoke(new(agent, []));
        controller.BindView(ServentaAgentView.Views.GetValueOrDefault(agent));
        return controller;
    }

    /// <summary>Takes a body from an agent, unless he has got that of the next room already.</summary>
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

    void UpdateBlock()
    {
        var isOver = SharedInteraction.Value is AgentInteraction.Victory or AgentInteraction.Failure;
        _inputBlocked.Value = _isUpgrading || isOver;
    }

    AgentController Of(AgentType agent) => _controllers[(int)agent];

    /// <summary>Lets every agent do a step of the level.</summary>
    public void FixedStep(double seconds)
    {
        foreach (var controller in _controllers)
            controller.Step(seconds);
    }

    /// <summary>Gives a task to its agent. False when he refuses it; then the caller has to dispose the task.</summary>
    /// <param name="isNext"><inheritdoc cref="AgentController.Enqueue" path="/param[@name='isNext']"/></param>
    public bool TrySubmit(AgentTask task, bool isNext = false)
    {
        if (_inputBlocked.Value)
            return false;
        var result = Of(task.Agent).Enqueue(task, isNext);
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

    /// <inheritdoc cref="AgentController.IsHeld"/>
    public void SetHeld(AgentType agent, bool isHeld) => Of(agent).IsHeld = isHeld;

    public void PlaceAgent(AgentType agent, PlacementSlotPoint point) => Of(agent).PlaceAt(point);

    /// <summary>Puts everybody of the staff where he stands when a level begins.</summary>
    public void PlaceAll(RestaurantView room)
    {
        foreach (var agent in EnumTools<AgentType>.Values)
            PlaceAgent(agent, room.GetAgentInitialCoordinates(agent));
    }

    /// <summary>True while a station has the agent.</summary>
    public bool IsBusy(AgentType agent) => Of(agent).IsBusy;

    /// <summary>True while a station has the agent, or he has tasks.</summary>
    public bool HasWork(AgentType agent) => IsBusy(agent) || HasErrand(agent);

    /// <summary>True while a task waits for the agent.</summary>
    public bool HasErrand(AgentType agent) => NextErrand(agent) != null;

    /// <inheritdoc cref="AgentController.NextTask"/>
    public AgentTask? NextErrand(AgentType agent) => Of(agent).NextTask;

    /// <summary>True when the waiter's next errand leads to this place. If he is there already, he is called again.</summary>
    public bool IsWaiterCalledTo(IPlacement place) => NextErrand(AgentType.Waiter)?.Target == place;

    /// <inheritdoc cref="AgentController.GoesTo"/>
    public bool GoesTo(AgentType agent, IPlacement place, IPlacement? by = null) => Of(agent).GoesTo(place, by);

    /// <summary>The body of an agent. Null while no room is open.</summary>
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
