using System.Linq;
using System.Threading;
using Engine;
using Game.Progression;
using Game.World;
using SVCore;

namespace Game.Ui;

/// <summary>Opens the box with the upgrades that have arrived, and leads the player from there to where he was going.</summary>
public static class DeliveryGuide
{
    const float SecondsToLook = 1;   // at the new equipment in the room, before and after it has been unpacked

    static StatesManager States => CoreHub.States;

    /// <param name="goOn">Called when the player leaves the box: one of the ways below.</param>
    public static void OpenBox(Action goOn)
    {
        States.Get<OrderDeliveredState>().GoOn = goOn;
        States.SwitchUnasked(States.Open<OrderDeliveredState>);
    }

    public static void ToMenu() => States.SwitchToMainMenu(addToStack: true);

    public static void ToLevel() => States.Open<LevelState>();

    /// <summary>
    /// Leads back to the kitchen out of which the box has called the player, if he can buy something there, and to the briefing from which
    /// he had come. Before that he sees the new equipment in the room. If he does something else meanwhile, he is left alone.
    /// </summary>
    public static void ToKitchen()
    {
        var isBriefed = States.HaveStateOnStack<BriefingState>();
        ToMenu();
        ReturnAsync(isBriefed, States.UntilRestart).Forget();
    }

    static async Task ReturnAsync(bool isBriefed, CancellationToken token)
    {
        do
        {
            await States.WaitForState<MainMenuState>(token);
            await Wait.UnscaledSeconds(SecondsToLook, token);
            await CoreHub.ContextManager.Get<RestaurantContext>().WaitForEquipmentUpgradeAsync().WaitAsync(token);
            await Wait.UnscaledSeconds(SecondsToLook, token);
        }
        while (States.Current is OrderDeliveredState && !States.HaveStateOnStack<BriefingState>());   // the next box has opened in the menu
        var windows = CoreHub.ContextManager.Get<UnaskedWindowsContext>();
        windows.AllowOne();
        if (!StatesManager.IsSettledIn<MainMenuState>() || !States.Get<MainMenuState>().IsAutoWindowsAllowed(ignoreScheduler: false))
            return;
        if (isBriefed)
            windows.Open(static () => States.Switch<BriefingState>(addToStack: true, static _ => States.SwitchUnasked(OpenKitchen)));
        else
            windows.Open(OpenKitchen);
    }

    /// <summary>
    /// Opens the kitchen at an upgrade that the player can buy: where he looked last, or what is recommended, or any. It stays closed if
    /// he can buy nothing, and if it has opened by itself since the last level.
    /// </summary>
    static void OpenKitchen()
    {
        var upgrades = CoreHub.ContextManager.Get<EnhancementsContext>();
        var level = MainMenuState.OfferedLevel;
        var last = States.Get<EnhancementShopState>().Data?.EnhancementId;
        var recommended = upgrades.GetRecommended(level);
        var forSale = upgrades.ActiveEnhancements.Where(upgrade => upgrades.CanPurchase(level, upgrade)).ToList();
        var first = forSale.Find(upgrade => upgrade.Id == last)
            ?? forSale.Find(upgrade => upgrade == recommended)
            ?? forSale.FirstOrDefault();
        if (first != null)
            CoreHub.ContextManager.Get<UnaskedWindowsContext>().ShowInKitchen(first.Id);
    }
}
