using Game.Level;

namespace Game.Equipment;

/// <summary>Guests use the toilet, and the waiter cleans it.</summary>
public sealed class ToiletStation : StationBase, IToiletStation
{
    protected override void OnInit() { }
}
