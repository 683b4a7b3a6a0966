using Binding;
using Engine;
using Game.Config;
using Game.Level;
using SVCore;
using Varnholt.Tools;

namespace Game.Ui;

/// <summary>Says for a moment why the level is lost, and goes by itself. A click is enough to go on.</summary>
public sealed class UILevelFailedWarningContext : BaseUIContext
{
    [Authored] float _secondsToLive = 3;

    readonly SpriteProperty _icon = new();
    readonly LocalizedStringProperty _reason = new();
    readonly StringProperty _description = new("");

    /// <summary>The picture shows the goal, not a rule, and whether the goal was reached all the same.</summary>
    readonly BoolProperty _isGoalShown = new(), _isGoalReached = new();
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
        GetContext<GameSessionContext>().Events.OnLevelFailedWarning.Invoke();
        _animateOpening.Invoke();
    }

    bool Describe(LevelFailedWarningState.WarningData data)
    {
        var databases = GetContext<DatabasesContext>();
        var target = GetContext<GameSessionContext>().Targets?.Target;
        _reason.Value = DefeatWords.Find(data.Reason, data.Sender, target, databases.LevelConstraintsDB).Reason;
        _isGoalShown.Value = data.Reason != LevelEndReason.ConstraintFailed;
        _isGoalReached.Value = _isGoalShown.Value && target?.IsSuccess() == true;
        switch (data.Reason)
        {
            case LevelEndReason.RunOutMainTime or LevelEndReason.RunOutClients when target != null:
                _icon.Value = databases.LevelTargetsDB.GetIcon(target.Target);
                _description.Value = databases.LevelTargetsDB[target.Target]?.TargetOrder.Get(target.TargetValue) ?? "";
                return true;
            case LevelEndReason.ConstraintFailed when Enum.TryParse<LevelConstraintConfig.Constraints>(data.Sender, out var constraint):
                _icon.Value = databases.LevelConstraintsDB.GetIcon(constraint, small: false);
                _description.Value = databases.LevelConstraintsDB[constraint]?.Description.Get() ?? "";
                return true;
            case LevelEndReason.ConstraintFailed:
                Prod.LogError($"Unable to parse constraint '{data.Sender}'", this);
                return false;
            default:
                return false;
        }
    }

    /// <summary>The level waits for the answer, so a change of state that is under way only delays it.</summary>
    protected override void OnUpdate()
    {
        if (_data is not { } data || Time.UnscaledNow < _closesAt || IsStatesBusy)
            return;
        _data = null;
        GoBack(data.OnDone);
    }
}
