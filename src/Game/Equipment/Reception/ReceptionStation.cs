using Game.Level;

namespace Game.Equipment;

/// <summary>Receives guests and gives them a table; takes their money when they go.</summary>
public sealed class ReceptionStation : StationBase
{
    protected override void OnInit() { }
}
