using Engine;

namespace Game.Equipment;

public sealed class StallView : LineView
{
    /// <inheritdoc cref="VendingMachineView.PointerPosition"/>
    public Transform? HintPoint;
}
