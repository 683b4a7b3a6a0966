using Binding;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Progression;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>Tells why the level is lost, how near the player was and what would help, and offers ways to go on.</summary>
public sealed class UILevelFailedContext : BaseUIContext
{
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly DefeatAdviceContext _advice = null!;
    [InjectMark] readonly GameSessionContext _session = null!;
    [InjectMark] readonly PlayerModel _player = null!;

    const int TasksPreloadSize = 5;

    readonly BoolProperty _isUserExit = new(), _canRestart = new(true), _canExit = new(true), _canUpgrade = new(true);
    readonly TransformProperty _restartButton = new();
    readonly ListProperty<LevelTaskElement> _tasks = new();
    readonly StringProperty _level = new("");
    readonly LocalizedStringProperty _reason = new();
    readonly StringProperty _help = new("");
    readonly IntProperty _lives = new();
    string _recommendedUpgrade = "";   // of which the window speaks

    /// <summary>The button for another try, for lessons that point at it.</summary>
    public Transform? RestartButton => _restartButton.Value;

    public sealed class LevelTaskElement : BaseListElementData
    {
        readonly BoolProperty _isEnabled = new(), _showResultUnderlay = new();
        readonly SpriteProperty _taskIcon = new();
        readonly StringProperty _taskResult = new("");
        readonly StringProperty _description = new("");
        readonly BoolProperty _isMissed = new();

        /// <summary>The goal was reached, but the time was up before the last guest had gone.</summary>
        readonly BoolProperty _isSomebodyWaiting = new();

        /// <summary>How much of the goal was reached, from 0 to 1. It stays 0 for rules, which cannot be counted.</summary>
        readonly FloatProperty _reached = new();

        public LevelTaskElement SetTask(Sprite? icon, string result)
        {
            _taskIcon.Value = icon;
            _taskResult.Value = result;
            _showResultUnderlay.Value = result != "";
            return this;
        }

        public LevelTaskElement SetDescription(string description, bool isMissed, float reached = 0, bool isSomebodyWaiting = false)
        {
            _description.Value = description;
            _isMissed.Value = isMissed;
            _reached.Value = reached;
            _isSomebodyWaiting.Value = isSomebodyWaiting;
            return this;
        }

        public LevelTaskElement SetActive(bool isEnabled)
        {
            _isEnabled.Value = isEnabled;
            return this;
        }
    }

    /// <summary>Leads to the briefing, where boosts can be chosen. In a lesson the level begins at once.</summary>
    public void Restart()
    {
        if (IsStatesBusy || !_canRestart.Value)
            return;
        if (CanLeave)
            LevelRestart.WithLife(LevelRestart.ThroughBriefing);
        else
            LevelRestart.AtOnce();
    }

    /// <summary>True while no lesson keeps the player here.</summary>
    bool CanLeave => _session.GameFeatures.IsEnabled(GameFeature.LevelFailedQuitButton);

    /// <summary>Opens the kitchen over the menu, for upgrades may help the next time. One that was recommended is shown there.</summary>
    public void OpenShop()
    {
        if (IsStatesBusy || !_canUpgrade.Value)
            return;
        SwitchToMainMenu(addToStack: true, _ =>
        {
            OpenState<EnhancementShopState>(new EnhancementShopState.ShopData(_recommendedUpgrade));
        });
    }

    [GameHotkey(InputActionType.NavBack)]
    public void ExitMenu()
    {
        if (IsStatesBusy || !_canExit.Value)
            return;
        var blind = CoreHub.ShutterController.Get<LogoShutterNode>();
        CoreHub.States.Delayers.Add(() => blind.Activate(instant: false, autoClose: true));
        SwitchToMainMenu(addToStack: true);
    }

    protected override void OnShadowClicked() => ExitMenu();

    protected override void OnPreload()
    {
        base.OnPreload();
        while (_tasks.Count < TasksPreloadSize)
            _tasks.Add(new());
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        var result = GetState<LevelResultState>().Data;
        _level.Value = $"{result.Level.Level}";
        _player.Lives.Subscribe(lives => _lives.Value = lives).AddTo(OnDeactivateDisposables);
        _isUserExit.Value = result.Reason == LevelEndReason.UserExit;
        var isFetchingKnown = _databases.CalendarEventsConfig.IsUnlocked(CalendarFeatureNames.InventoryDrop, result.Level);
        var words = DefeatWords.Find(result.Reason, result.Sender, result.Target, _databases.LevelConstraintsDB, isFetchingKnown);
        _reason.Value = words.Reason;
        var advice = _advice.Choose(result, words.Help.Get());
        _help.Value = advice.Words;
        _recommendedUpgrade = advice.Upgrade?.Id ?? "";
        ShowTasks(result);
        _canUpgrade.Value = _canExit.Value = CanLeave;
    }

    void ShowTasks(LevelResultState.LevelResult result)
    {
        while (_tasks.Count <= result.Constraints.Length)
            _tasks.Add(new());
        var row = 0;
        if (result.Target is { } goal)
            ShowGoal(_tasks[row++], goal, result.Reason);
        foreach (var rule in result.Constraints)
            ShowRule(_tasks[row++], rule);
        for (; row < _tasks.Count; row++)
            _tasks[row].SetActive(false);
    }

    void ShowGoal(LevelTaskElement task, ILevelTarget goal, LevelEndReason reason)
    {
        var goals = _databases.LevelTargetsDB;
        var words = goals[goal.Target]?.Reached.Get(goal.CurrentValue, goal.TargetValue) ?? "";
        var reached = Math.Min(goal.CurrentValue / (float)Math.Max(goal.TargetValue, 1), 1);
        task.SetTask(goals.GetIcon(goal.Target), $"{goal.CurrentValue}/{goal.TargetValue}")
            .SetDescription(words, !goal.IsSuccess(), reached, goal.IsSuccess() && reason == LevelEndReason.RunOutMainTime)
            .SetActive(true);
    }

    void ShowRule(LevelTaskElement task, ILevelConstraint constraint)
    {
        var rules = _databases.LevelConstraintsDB;
        var isBroken = constraint.IsFailed();
        var words = isBroken ? rules[constraint.Constraint]?.Broken : rules[constraint.Constraint]?.Description;
        task.SetTask(rules.GetIcon(constraint.Constraint, small: false), "")
            .SetDescription(words?.Get() ?? "", isBroken)
            .SetActive(true);
    }
}
