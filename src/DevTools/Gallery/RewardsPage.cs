using Engine;
using Game.Config;
using Game.Models;
using Game.Progression;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>What the player sees when he gets something.</summary>
static class RewardsPage
{
    [DrawnAs("rewards/single")]
    static void ShowOne() => ShowAsync(RewardSource.Golden, ("RefillPatienceBoost", 1)).Forget();

    [DrawnAs("rewards/chest")]
    static void ShowChest() => ShowAsync(RewardSource.Regular, ("Soft", 500), ("Hard", 10), ("LivesAmulet", 1800), ("Soft", 50)).Forget();

    [DrawnAs("rewards/level")]
    static void ShowOverlay() => ShowAsync(RewardSource.LevelCompletion, ("Soft", 500), ("Hard", 10), ("LivesAmulet", 1800)).Forget();

    [DrawnAs("rewards/league")]
    static void ShowLeaguePrize() => ShowAsync(RewardSource.BattleSecond,
        ("Hard", 100), ("Soft", 2000), ("LivesAmulet", 7200), ("FreezeClientsBoost", 3), ("Soft", 50), ("Hard", 5)).Forget();

    /// <summary>Shows the present in the menu, which is there from the third level on.</summary>
    [DrawnAs("rewards/daily")]
    static void ShowDailyPresent() => ShowDailyPresentAsync().Forget();

    static async Task ShowDailyPresentAsync()
    {
        await StartAsync();
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, 2), true);
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(new(1, 3)));
        CoreHub.States.Get<MainMenuState>().Restart();
    }

    static async Task StartAsync()
    {
        GameProgram.StartWithoutLessons();
        await Wait.Until(static () => StatesManager.IsSettled);
    }

    static async Task ShowAsync(RewardSource source, params (string Alias, int Amount)[] rewards)
    {
        await StartAsync();
        var database = CoreHub.ContextManager.Get<DatabasesContext>().RewardsDB;
        var resolved = Array.ConvertAll(rewards, r => new RewardAmount(database.GetByAlias(r.Alias), new(r.Amount)).Resolve());
        resolved.Redeem(GenericOperationSource.Unknown);
        var entries = RewardState.MakeEntries(resolved);
        RewardState.Show(source.IsChestSource()
            ? new(entries, source, "LEAGUE OVER", "You were the second!")
            : new(entries, source, null, null));
    }
}
