using Binding;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Startup;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>Why a level is lost, how near the player was, and what would help; then how to go on.</summary>
public sealed class UILevelFailedContext : BaseUIContext
{
    const int TasksPreloadSize = 5;

    readonly BoolProperty _isUserExit = new(), _canRestart = new(true), _canExit = new(true), _canUpgrade = new(true);
    readonly TransformProperty _restartButton = new();
    readonly ListProperty<LevelTaskElement> _tasks = new();
    readonly StringProperty _level = new("");
    readonly LocalizedStringProperty _reason = new(), _help = new();
    readonly IntProperty _lives = new();

    /// <summary>For lessons that point at it.</summary>
    public Transform? RestartButton => _restartButton.Value;

    public sealed class LevelTaskElement : BaseListElementData
    {
        readonly BoolProperty _isEnabled = new(), _showResultUnderlay = new();
        readonly SpriteProperty _taskIcon = new();
        readonly StringProperty _taskResult = new("");
        readonly StringProperty _description = new("");
        readonly BoolProperty _isMissed = new();

        /// <summary>From 0 to 1, for what can be counted.</summary>
        readonly FloatProperty _reached = new();

        public LevelTaskElement SetTask(Sprite? icon, string result)
        {
            (_taskIcon.Value, _taskResult.Value, _showResultUnderlay.Value) = (icon, result, result != "");
            return this;
        }

        public LevelTaskElement SetDescription(string description, bool isMissed, float reached = 0)
        {
            _description.Value = description;
            _isMissed.Value = isMissed;
            _reached.Value = reached;
            return this;
        }

        public LevelTaskElement SetActive(bool isEnabled)
        {
            _isEnabled.Value = isEnabled;
            return this;
        }
    }

    /// <summary>Through the briefing, where boosts can be chosen; in a lesson at once.</summary>
    public void Restart()
    {
        if (IsStatesBusy || !_canRestart.Value)
            return;
        if (!StartState.Running!.GameFeatures.IsEnabled(GameFeature.LevelFailedQuitButton))
            LevelRestart.AtOnce();
        else
            LevelRestart.WithLife(LevelRestart.ThroughBriefing);
    }

    /// <summary>Better equipment may help the next time. The shop opens over the menu.</summary>
    public void OpenShop()
    {
        if (IsStatesBusy || !_canUpgrade.Value)
            return;
        SwitchToMainMenu(addToStack: true, static _ =>
        {
            SetStateData<EnhancementShopState>(new EnhancementShopState.ShopData());
            SwitchState<EnhancementShopState>(addToStack: true);
        });
    }

    [GameHotkey(InputActionType.NavBack)]
    public void ExitMenu()
    {
        if (IsStatesBusy || !_canExit.Value)
            return;
        CoreHub.States.Delayers.Add(static () => CoreHub.ShutterController.Get<LogoShutterNode>().Activate(instant: false, autoClose: true));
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
        CoreHub.Models.Get<PlayerModel>().Lives.Subscribe(lives => _lives.Value = lives).AddTo(OnDeactivateDisposables);
        _isUserExit.Value = result.Reason == LevelEndReason.UserExit;
        var words = DefeatWords.Find(result.Reason, result.Sender, result.Target, GetContext<DatabasesContext>().LevelConstraintsDB);
        _reason.Value = words.Reason;
        _help.Value = words.Help;
        ShowTasks(result);
        var canLeave = StartState.Running!.GameFeatures.IsEnabled(GameFeature.LevelFailedQuitButton);
        (_canUpgrade.Value, _canExit.Value) = (canLeave, canLeave);
    }

    void ShowTasks(LevelResultState.LevelResult result)
    {
        var databases = GetContext<DatabasesContext>();
        while (_tasks.Count <= result.Constraints.Length)
            _tasks.Add(new());
        var row = 0;
        if (result.Target is { } target)
        {
            var reached = databases.LevelTargetsDB[target.Target]?.Reached.Get(target.CurrentValue, target.TargetValue) ?? "";
            _tasks[row++].SetTask(databases.LevelTargetsDB.GetIcon(target.Target), $"{target.CurrentValue}/{target.TargetValue}")
                .SetDescription(reached, isMissed: !target.IsSuccess(), Math.Min(target.CurrentValue / (float)Math.Max(target.TargetValue, 1), 1)).SetActive(true);
        }
        foreach (var constraint in result.Constraints)
        {
            var (rule, isBroken) = (databases.LevelConstraintsDB[constraint.Constraint], constraint.IsFailed());
            _tasks[row++].SetTask(databases.LevelConstraintsDB.GetIcon(constraint.Constraint, small: false), "")
                .SetDescription((isBroken ? rule?.Broken : rule?.Description)?.Get() ?? "", isBroken).SetActive(true);
        }
        for (; row < _tasks.Count; row++)
            _tasks[row].SetActive(false);
    }
}
