using Binding;
using Engine;
using Game.Config;
using Game.Level;
using Game.World;
using SVCore;

namespace Game.Ui;

// In some levels nothing may go into the bin. A sign over the hands says so before it is too late.
public sealed partial class UIHUDInventoryContext
{
    const double SignSeconds = 4;

    [Authored] EventReference _refuseSound = default;

    readonly BoolProperty _isSignShown = new();
    readonly LocalizedStringProperty _sign = new();
    (HandSlot Hand, BaseItemConfig Item)? _warnedOf;
    double _signEnd;

    public void PressLeftHand() => Press(HandSlot.Left, LeftHand, DropLeftItem);

    public void PressRightHand() => Press(HandSlot.Right, RightHand, DropRightItem);

    void Press(HandSlot hand, TransformProperty slot, Action drop)
    {
        if (IsStatesBusy || _session.AgentManager?.WaiterHands?.Items.GetValueOrDefault(hand) is not { } item)
            return;
        var isForbidden = _session.Session!.Targets.IsForbidden(LevelConstraintConfig.Constraints.DropNotAllowed);
        // A press right after another one was not made in view of the sign.
        var isMeant = _isSignShown.Value && _warnedOf == (hand, item) && !PressRule.IsInSeries;
        if (!isForbidden || isMeant)
        {
            _isSignShown.Value = false;
            drop();
            return;
        }
        _warnedOf = (hand, item);
        ShowSign(_databases.LevelConstraintsDB[LevelConstraintConfig.Constraints.DropNotAllowed]?.Description ?? default);
        slot.Value?.Refuse(_refuseSound);
    }

    void ShowSign(LocalizedString text)
    {
        _sign.Value = text;
        _isSignShown.Value = true;
        _signEnd = Time.UnscaledNow + SignSeconds;
    }

    /// <summary>Shows where the hands are that have no room, and what can be done when nothing else helps.</summary>
    void ShowFullHands()
    {
        Hands.Value?.Refuse(_refuseSound);
        ShowWayOut();
    }

    /// <summary>Tells a player who can neither serve nor clean any more what he can do.</summary>
    void ShowWayOut()
    {
        if (_session.Session is not { Targets.Topbar: { } topbar } level || !DeadEnd.IsReached(level))
            return;
        _warnedOf = null;
        var text = topbar.PointAtWayOut() ? LocKeys.UI.LevelConstraintNoDropBroom : LocKeys.UI.LevelConstraintNoDropRestart;
        ShowSign(text.ToLocalizedString());
    }
}
