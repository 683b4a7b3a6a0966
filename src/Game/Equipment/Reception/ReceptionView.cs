using Engine;

namespace Game.Equipment;

/// <summary>A desk, with the start of the line of those who wait there.</summary>
public sealed class ReceptionView : AnimatedViewBase
{
    public Transform? LineStartPosition, HintPoint, WaiterPoint, WaiterQueueMarkPoint;

    /// <summary>The half at which guests pay, where the desk has one for that.</summary>
    public ReceptionView? CheckOutHalf;

    internal override IEnumerable<Transform?> StandingPoints => [WaiterPoint];
}
