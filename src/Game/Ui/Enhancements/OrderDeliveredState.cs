using System.Linq;
using System.Threading;
using Engine;
using Game.Equipment;
using Game.Progression;
using Game.World;
using SVCore;

namespace Game.Ui;

/// <summary>
/// A box stands before the door. When the player leaves it, the restaurant has what was in it. Boxes open in the menu and in the kitchen,
/// and those that come later open before the next level begins.
/// </summary>
public sealed class OrderDeliveredState : BaseState
{
    const float SecondsToLook = 1;   // at the new equipment in the room, before and after it has been unpacked

    /// <summary>Opens the box to a player who is in the kitchen or on his way there, and leads him back.</summary>
    public static void OpenBeforeKitchen()
    {
        var isBriefed = CoreHub.States.HaveStateOnStack<BriefingState>();
        CoreHub.States.SwitchUnasked(static () => SwitchState<OrderDeliveredState>(addToStack: true));
        ReturnAsync(isBriefed, CoreHub.States.UntilRestart).Forget();
    }

    /// <summary>
    /// Leads the player back to where the box has called him away, to the kitchen only if he can buy something there. Before that he sees
    /// the new equipment in the room. If he does something else meanwhile, he is left alone.
    /// </summary>
    static async Task ReturnAsync(bool isBriefed, CancellationToken token)
    {
        do
        {
            await CoreHub.States.WaitForState<MainMenuState>(token);
            await Wait.UnscaledSeconds(SecondsToLook, token);
            await GetContext<RestaurantContext>().WaitForEquipmentUpgradeAsync().WaitAsync(token);
            await Wait.UnscaledSeconds(SecondsToLook, token);
        }
        while (IsNextBoxOpenInMenu());
        if (!StatesManager.IsSettledIn<MainMenuState>() || !GetState<MainMenuState>().IsAutoWindowsAllowed(ignoreScheduler: false))
            return;
        if (isBriefed)
            CoreHub.States.SwitchUnasked(static () => SwitchState<BriefingState>(addToStack: true, static _ => OpenKitchen()));
        else
            OpenKitchen();

        static bool IsNextBoxOpenInMenu() =>
            CoreHub.States.Current is OrderDeliveredState && !CoreHub.States.HaveStateOnStack<BriefingState>();
    }

    /// <summary>
    /// Opens the kitchen at an upgrade that the player can buy: where he looked last, or what is recommended, or any. If he can buy
    /// nothing, it stays closed.
    /// </summary>
    static void OpenKitchen()
    {
        var upgrades = GetContext<EnhancementsContext>();
        var level = MainMenuState.OfferedLevel;
        var last = GetState<EnhancementShopState>().Data?.EnhancementId;
        var recommended = upgrades.GetRecommended(level);
        var first = upgrades.ActiveEnhancements
            .Where(upgrade => upgrades.CanPurchase(level, upgrade))
            .MaxBy(upgrade => upgrade.Id == last ? 2 : upgrade == recommended ? 1 : 0);
        if (first == null)
            return;
        SetStateData<EnhancementShopState>(new EnhancementShopState.ShopData(first.Id));
        CoreHub.States.SwitchUnasked(static () => SwitchState<EnhancementShopState>(addToStack: true));
    }

    /// <summary>Goes on to the level before which the box was opened, and otherwise to the menu.</summary>
    public void Leave()
    {
        var states = CoreHub.States;
        if (states.HaveStateOnStack<BriefingState>() && !states.HaveStateOnStack<EnhancementShopState>())
            SwitchState<LevelState>(addToStack: true);
        else
            SwitchToMainMenu(addToStack: true);
    }

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<UIOrderDeliveredContext>();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        Activate<UIOrderDeliveredContext>();
    }

    protected override void OnDeactivate()
    {
        Deactivate<UIOrderDeliveredContext>();
        GetContext<RestaurantContext>().RefreshPlacementsAsync(PlacementState.Unlocked, waitForIntro: false).Forget();
        base.OnDeactivate();
    }
}
