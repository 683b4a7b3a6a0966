using Binding;
using Engine;
using Game.Boosts;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;
using ParticleTarget = Game.World.Contexts.ParticleTarget;

namespace Game.Ui;

/// <summary>
/// What the player sees of a level while he plays: the goal and what must not happen, the time, who is still to come, and the
/// way to the pause. The goal is told by the <see cref="LevelGoalStation"/>, the rest is read from the session.
/// </summary>
public sealed partial class UIHUDTopbarContext : BaseUIContext
{
    [InjectMark] readonly BoostsContext _boosts = null!;
    [InjectMark] readonly BoostsModel _boostsModel = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly GameSessionContext _session = null!;
    [InjectMark] readonly ParticleControllerContext _particles = null!;

    readonly BoolProperty _objectivesVisible = new(true);
    readonly BoolProperty _objectiveComplete = new();
    readonly CommandProperty _onObjectiveProgress = new(), _onObjectiveCompleted = new();

    /// <summary>Invoked with each piece that comes when the goal is reached already. It still brings coins.</summary>
    readonly CommandProperty _onBeyondObjective = new();

    readonly FloatProperty _objectivePhase = new();
    readonly StringProperty _objectiveProgress = new("");
    readonly SpriteProperty _objectiveIcon = new();
    readonly TransformProperty _objectiveIconObj = new(), _objectiveValueObj = new(), _goal = new();
    readonly ParticleTargetProperty _particleTarget = new();
    readonly ListProperty<LevelConstraint> _constraints = new();
    readonly BoolProperty _canPause = new(true);
    readonly IntProperty _estimatedClients = new();
    readonly IntProperty _restaurantIndex = new(), _levelIndex = new();

    // The guests' money has a counter of its own, unless it is the goal.
    readonly IntProperty _earned = new();
    readonly BoolProperty _isEarnedVisible = new(true);
    readonly ParticleTargetProperty _earnedTarget = new();

    /// <summary>The panel on which the boosts lie.</summary>
    public readonly TransformProperty BoostsPanel = new();

    ILevelTargetProgress? _progress;
    int _counted;

    /// <summary>Something that must not happen. Its picture says whether it has.</summary>
    public sealed class LevelConstraint : BaseListElementData
    {
        readonly SpriteProperty _icon = new();
        readonly BoolProperty _failed = new();
        readonly TransformProperty _view = new();
        readonly ILevelConstraint? _constraint;

        public LevelConstraint() { }

        public LevelConstraint(ILevelConstraint constraint, LevelConstraintsDB icons)
        {
            _constraint = constraint;
            _icon.Value = icons.GetIcon(constraint.Constraint, small: true);
            UpdateStatus();
        }

        /// <summary>The place of its picture.</summary>
        public Transform? View => _view.Value;

        public void UpdateStatus() => _failed.Value = _constraint?.IsFailed() ?? false;
    }

    /// <summary>Lets the goal shine through the shade behind a window until the result is disposed.</summary>
    public IDisposable ShineGoal() => Highlighter.Hold(_goal.Value?.SceneObject, isDark: false);

    public void UpdateProgress(ILevelTargetProgress progress)
    {
        if (progress != _progress)
        {
            _progress = progress;
            _counted = progress.CurrentValue;
            _objectiveIcon.Value = _databases.LevelTargetsDB.GetIcon(progress.Target);
            _isEarnedVisible.Value = progress.Target.ConvertToParticleTarget() != ParticleTarget.Coins;
            RegisterParticleTargets();
        }
        _objectiveProgress.Value = $"{progress.CurrentValue}/{progress.TargetValue}";
        _objectivePhase.Value = progress.TargetValue > 0 ? Math.Min(progress.CurrentValue / (float)progress.TargetValue, 1) : 1;
        if (progress.CurrentValue > _counted)
            AnswerProgress(progress.Target);
        _counted = progress.CurrentValue;
        var wasComplete = _objectiveComplete.Value;
        _objectiveComplete.Value = progress.Estimated == 0;
        if (_objectiveComplete.Value && !wasComplete)
            _onObjectiveCompleted.Invoke();
    }

    /// <summary>Money, likes and smiles fly to the goal and bring their stars. Guests just go home.</summary>
    void AnswerProgress(LevelTargetConfig.Targets target)
    {
        _onObjectiveProgress.Invoke();
        if (_objectiveComplete.Value)
            _onBeyondObjective.Invoke();
        if (target is not (LevelTargetConfig.Targets.Bucks or LevelTargetConfig.Targets.Likes or LevelTargetConfig.Targets.Smiles))
            _particleTarget.Value?.PlayCommonParticles();
    }

    public void ApplyConstraints(IReadOnlyList<ILevelConstraint> constraints)
    {
        _constraints.Clear();
        foreach (var constraint in constraints)
            _constraints.Add(new(constraint, _databases.LevelConstraintsDB));
    }

    public void UpdateConstraintsStatuses()
    {
        foreach (var element in _constraints)
            element.UpdateStatus();
    }

    /// <summary>The goal is hidden while a message about it is on the screen, and flies to its place from there.</summary>
    public void SetObjectivesVisible(bool isVisible) => _objectivesVisible.Value = isVisible;

    public Vector3 GetObjectiveIconPosition() => _objectiveIconObj.Value?.Position ?? Vector3.Zero;

    public Vector3 GetObjectiveValuePosition() => _objectiveValueObj.Value?.Position ?? Vector3.Zero;

    /// <summary>Where a constraint is shown. If there are fewer, it is the place of the last.</summary>
    public Vector3 GetConstraintValuePosition(int index) =>
        _constraints.Count > 0 ? _constraints[Math.Clamp(index, 0, _constraints.Count - 1)].View?.Position ?? Vector3.Zero : Vector3.Zero;

    /// <summary>Opens the pause, unless a window lies over the level already, or is just coming.</summary>
    [GameHotkey(InputActionType.NavBack)]
    [GameHotkey(InputActionType.Pause)]
    public void DoPause()
    {
        if (!IsStatesBusy && _canPause.Value && CoreHub.States.Current is LevelState)
            OpenState<PauseState>();
    }

    protected override void OnPreload()
    {
        base.OnPreload();
        ParentThis<UIHUDInventoryContext>();
        ParentThis<UIHUDWaiterQueueContext>();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _particleTarget.Subscribe(_ => RegisterParticleTargets()).AddTo(OnDeactivateDisposables);
        _earnedTarget.Subscribe(_ => RegisterParticleTargets()).AddTo(OnDeactivateDisposables);
        var level = LevelState.CurrentLevel;
        _restaurantIndex.Value = level.Restaurant;
        _levelIndex.Value = level.Level;
        ListBoosts(level);
        if (!_session.IsInitialized)
            return;
        _session.GameFeatures.ObserveEnabled(GameFeature.LevelPause)
            .Subscribe(isEnabled => _canPause.Value = isEnabled)
            .AddTo(OnDeactivateDisposables);
    }

    protected override void OnDeactivate()
    {
        SetHurry(false);
        UnregisterParticleTargets();
        base.OnDeactivate();
    }

    protected override void OnLateUpdate()
    {
        // A player who has followed the arrow to the pause needs it no more.
        if (Time.UnscaledNow >= _pointingEnd || CoreHub.States.Current is not LevelState)
            StopPointing();
        if (!IsActivated || _session.Session is not { } level)
            return;
        ShowTime(_session.EstimatedTimeInSec, isInDanger: level.CanRunOutOfTime);
        _estimatedClients.Value = _session.EstimatedClients;
        _earned.Value = _session.OperationController?.Earned.Total ?? 0;
    }

    /// <summary>Says where money, likes and smiles fly to. The goal is registered last, for that counter is preferred.</summary>
    void RegisterParticleTargets()
    {
        if (!IsActivated)
            return;
        UnregisterParticleTargets();
        if (_earnedTarget.Value is { } earned)
            _particles.RegisterTarget(ParticleTarget.Coins, earned);
        if (_particleTarget.Value is { } goal && _progress is { } progress)
            _particles.RegisterTarget(progress.Target.ConvertToParticleTarget(), goal);
    }

    void UnregisterParticleTargets()
    {
        if (_earnedTarget.Value is { } earned)
            _particles.UnregisterTarget(earned);
        if (_particleTarget.Value is { } goal)
            _particles.UnregisterTarget(goal);
    }
}
