using Game.Level;

namespace Game.Equipment;

/// <summary>Sends the waiter to any machine that is tapped behind the menu.</summary>
public sealed class MachineCallStation : StationBase
{
    protected override void OnInit() { }
}
