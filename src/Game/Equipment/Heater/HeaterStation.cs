using Game.Level;

namespace Game.Equipment;

/// <summary>Warms guests who come in from the cold.</summary>
public sealed class HeaterStation : StationBase
{
    protected override void OnInit() { }
}
