using Game.Level;

namespace Game.Equipment;

/// <summary>Guests serve themselves at a machine, or have their picture taken.</summary>
public sealed class VendingStation : StationBase
{
    protected override void OnInit() { }
}
