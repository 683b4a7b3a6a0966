using Engine;

namespace Game.Equipment;

/// <summary>A desk, with the start of the line of those who wait there.</summary>
public sealed class ReceptionView : AnimatedViewBase
{
    public Transform? LineStartPosition, HintPoint, WaiterPoint, WaiterQueueMarkPoint;

    /// <summary>The half of the desk at which guests pay, where it has two.</summary>
    public ReceptionView? CheckOutHalf;

    internal override IEnumerable<Transform?> StandingPoints => [WaiterPoint];
}
