using Game.Level;

namespace Game.Equipment;

/// <summary>Serves guests at a street stall.</summary>
public sealed class StallStation : StationBase
{
    protected override void OnInit() { }
}
