using Binding;
using Engine;
using Game.Config;
using Game.Level;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>Says for a moment why the level is lost, and goes by itself. A click is enough to go on.</summary>
public sealed class UILevelFailedWarningContext : BaseUIContext
{
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly GameSessionContext _session = null!;
    [Authored] float _secondsToLive = 3;

    readonly SpriteProperty _icon = new();
    readonly LocalizedStringProperty _reason = new();
    readonly StringProperty _description = new("");

    readonly BoolProperty _isGoalShown = new();     // otherwise the picture shows a rule
    readonly BoolProperty _isGoalReached = new();   // and the level was lost all the same, for somebody was still waiting
    readonly CommandProperty _animateOpening = new();
    LevelFailedWarningState.WarningData? _data;
    double _closesAt;

    [GameHotkey(InputActionType.NavBack)]
    public void Close() => _closesAt = 0;

    protected override void OnShadowClicked() => Close();

    protected override void OnActivate()
    {
        base.OnActivate();
        _data = GetState<LevelFailedWarningState>().Data;
        _closesAt = Time.UnscaledNow + _secondsToLive;
        if (!Describe(_data))
        {
            Close();
            return;
        }
        if (_isGoalShown.Value)
            GetContext<UIHUDTopbarContext>().ShineGoal().AddTo(OnDeactivateDisposables);   // how near the player has come
        _session.Events.OnLevelFailedWarning.Invoke();
        _animateOpening.Invoke();
    }

    bool Describe(LevelFailedWarningState.WarningData data)
    {
        var (goals, rules) = (_databases.LevelTargetsDB, _databases.LevelConstraintsDB);
        var target = _session.Targets?.Target;
        _reason.Value = DefeatWords.Find(data.Reason, data.Sender, target, rules).Reason;
        _isGoalShown.Value = data.Reason != LevelEndReason.ConstraintFailed;
        _isGoalReached.Value = _isGoalShown.Value && target?.IsSuccess() == true;
        switch (data.Reason)
        {
            case LevelEndReason.RunOutMainTime or LevelEndReason.RunOutClients when target != null:
                _icon.Value = goals.GetIcon(target.Target);
                _description.Value = goals[target.Target]?.TargetOrder.Get(target.TargetValue) ?? "";
                return true;
            case LevelEndReason.ConstraintFailed when Enum.TryParse<LevelConstraintConfig.Constraints>(data.Sender, out var constraint):
                _icon.Value = rules.GetIcon(constraint, small: false);
                _description.Value = rules[constraint]?.Description.Get() ?? "";
                return true;
            case LevelEndReason.ConstraintFailed:
                Prod.LogError($"Unable to parse constraint '{data.Sender}'", this);
                return false;
            default:
                return false;
        }
    }

    protected override void OnUpdate()
    {
        if (_data is not { } data || Time.UnscaledNow < _closesAt || IsStatesBusy)
            return;   // the level waits for the answer, also when the state is just changing
        _data = null;
        GoBack(data.OnDone);
    }
}
