using System.Linq;
using Game.Config;
using Game.Level;

namespace Game.Equipment;

/// <summary>Sends the waiter to any machine that is tapped behind the menu.</summary>
public sealed class MachineCallStation : StationBase
{
    readonly Dictionary<string, ProductionMachineViewPlacement> _machines = [];

    protected override void OnInit()
    {
        var untilPlay = Session.GetStateLifetimeDisposables(SessionState.Hold);
        foreach (var machine in Session.RestaurantView.Placements.OfType<ProductionMachineViewPlacement>())
        {
            _machines.Add(machine.Id, machine);
            untilPlay.Add(machine.OnClick.AddListener(() => Session.UserActions.Enqueue(UserAction.Create(machine.Id))));
        }
    }

    protected override bool TryHandleUserAction(UserAction action)
    {
        if (action.Type != UserAction.Tap || !_machines.TryGetValue(action.TargetId!, out var machine))
            return false;
        Send(new(AgentType.Waiter, this, machine));
        return true;
    }
}
