using Engine;
using Game.Equipment;
using Game.World;
using SVCore;

namespace Game.Ui;

/// <summary>
/// A box stands before the door. When the player leaves it, the restaurant has what was in it. The <see cref="DeliveryGuide"/> opens it.
/// </summary>
public sealed class OrderDeliveredState : WindowState<UIOrderDeliveredContext>
{
    /// <summary>Leads the player on when he leaves the box.</summary>
    public Action GoOn { get; set; } = DeliveryGuide.ToMenu;

    protected override void OnDeactivate()
    {
        base.OnDeactivate();
        GetContext<RestaurantContext>().RefreshPlacementsAsync(PlacementState.Unlocked, waitForIntro: false).Forget();
    }
}
