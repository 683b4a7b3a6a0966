using Engine;
using Game.Models;
using Game.Progression;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>The main menu when all upgrades of a level have been delivered and wait to be unpacked: "upgrades#2-35".</summary>
static class UpgradesPage
{
    [DrawnAs("upgrades")]
    static void Show(string level) => ShowAsync(LevelId.TryParse(level, out var id) ? id : new(1, 6)).Forget();

    static async Task ShowAsync(LevelId level)
    {
        GameProgram.StartWithoutLessons();
        await Wait.Until(static () => StatesManager.IsSettled);
        FastForward.To(level);
        CoreHub.Models.Get<PlayerModel>().EnhancementShopVisited.Value = true;
        CoreHub.States.Get<MainMenuState>().Restart();
        await Wait.Until(static () => !CoreHub.States.IsBusy);
        var enhancements = CoreHub.ContextManager.Get<EnhancementsContext>();
        foreach (var upgrade in enhancements.ActiveEnhancements)
            if (enhancements.IsNextLevelForSale(level, upgrade))
            {
                enhancements.PurchaseNextLevel(upgrade.Id);
                enhancements.SkipDelivery(upgrade.Id);
            }
    }
}
