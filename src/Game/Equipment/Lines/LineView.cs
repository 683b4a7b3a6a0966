using Engine;

namespace Game.Equipment;

/// <summary>The visible part of equipment before which guests stand in line.</summary>
public abstract class LineView : AnimatedViewBase
{
    public Transform? WaiterPoint, WaiterQueueMarkPoint;

    /// <summary>The place of the first guest. The line leads to its right.</summary>
    public Transform? LineStartPoint;

    internal override IEnumerable<Transform?> StandingPoints => [WaiterPoint];
}
