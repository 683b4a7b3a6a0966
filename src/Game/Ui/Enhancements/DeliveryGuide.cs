using System.Threading;
using Engine;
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
    /// Leads whom the box has called out of the kitchen to the menu, where he sees the new equipment, and then back to what he was doing:
    /// to the briefing from which he had come, or to the kitchen, if he had paid for nothing there yet. If he does something else
    /// meanwhile, he is left alone.
    /// </summary>
    public static void BackFromKitchen()
    {
        var isBriefed = States.HaveStateOnStack<BriefingState>();
        var visit = States.Get<EnhancementShopState>().Data;
        ToMenu();
        if (isBriefed)
            ReturnAsync(static () => States.Switch<BriefingState>(addToStack: true), States.UntilRestart).Forget();
        else if (visit is { HasPaid: false })
            ReturnAsync(() => States.Open<EnhancementShopState>(visit), States.UntilRestart).Forget();
    }

    static async Task ReturnAsync(Action goBack, CancellationToken token)
    {
        var hasGoneElsewhere = false;
        using var visits = CoreHub.Events.OnGameStateSwitched.AddListener(change =>
        {
            if (change.NewState is not (MainMenuState or OrderDeliveredState))
                hasGoneElsewhere = true;
        });
        do
        {
            await States.WaitForState<MainMenuState>(token);
            await Wait.UnscaledSeconds(SecondsToLook, token);
            await CoreHub.ContextManager.Get<RestaurantContext>().WaitForEquipmentUpgradeAsync().WaitAsync(token);
            await Wait.UnscaledSeconds(SecondsToLook, token);
        }
        while (States.Current is OrderDeliveredState && !hasGoneElsewhere);   // the next box has opened in the menu
        if (hasGoneElsewhere)
            return;
        var windows = CoreHub.ContextManager.Get<UnaskedWindowsContext>();
        windows.AllowOne();
        if (StatesManager.IsSettledIn<MainMenuState>() && States.Get<MainMenuState>().IsAutoWindowsAllowed(ignoreScheduler: false))
            windows.Open(goBack);
    }
}
