using Game.Level;

namespace Game.Equipment;

/// <summary>Seats guests, and brings them what they order.</summary>
public sealed class TableStation : StationBase, ITableStation
{
    protected override void OnInit() { }
}
