using Game.Level;

namespace Game.Equipment;

/// <summary>Shows the heater behind the menu.</summary>
public sealed class HeaterDisplayStation : StationBase
{
    protected override void OnInit() { }
}
