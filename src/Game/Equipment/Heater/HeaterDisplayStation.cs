using System.Linq;
using Game.Config;
using Game.Level;

namespace Game.Equipment;

/// <summary>Shows the heater behind the menu, with all its seats, and sends the waiter there when it is tapped.</summary>
public sealed class HeaterDisplayStation : StationBase
{
    HeaterViewPlacement? _placement;

    protected override bool IsActive => _placement != null;

    protected override void OnInit()
    {
        if (Session.Restaurant.EquipmentDB.Get<HeaterConfig>() is not { } config)
            return;
        _placement = Session.RestaurantView.Placements.OfType<HeaterViewPlacement>().FirstOrDefault();
        if (_placement == null)
            return;
        var untilPlay = Session.GetStateLifetimeDisposables(SessionState.Hold);
        untilPlay.Add(_placement.View.Subscribe(_ => _placement.ConfigureWarmUpSlots(config.Slots)));   // an upgrade may bring more
        untilPlay.Add(_placement.OnClick.AddListener(() => Session.UserActions.Enqueue(UserAction.Create(_placement.Id))));
    }

    protected override bool TryHandleUserAction(UserAction action)
    {
        if (action.Type != UserAction.Tap || action.TargetId != _placement!.Id)
            return false;
        Send(new(AgentType.Waiter, this, _placement));
        return true;
    }
}
