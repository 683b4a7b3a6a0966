using System.Linq;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Tutorial;
using Game.Ui;
using SVCore;

namespace DevTools;

/// <summary>Makes the player one who has come to a certain level.</summary>
public static class FastForward
{
    const int Coins = 500;
    const int CoinsALevel = 100;
    const int BoostsOfEach = 3;

    /// <summary>Brings the player to this level, neither further nor less far, with all lives, some boosts and some coins.</summary>
    public static void To(LevelId level)
    {
        var progress = CoreHub.Models.Get<ProgressModel>();
        var levels = CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB;
        for (var restaurant = 1; restaurant < level.Restaurant; restaurant++)
            progress.SetLevelCompleted(new(restaurant, levels.GetLevelsInRestaurant(restaurant)), true);
        progress.SetRestaurantUnlocked(level.Restaurant, true);
        progress.SetLevelCompleted(level, false);
        if (level.Level > 1)
            progress.SetLevelCompleted(level with { Level = level.Level - 1 }, true);
        CoreHub.Models.Get<PlayerModel>().SetPlanOfferShows(1);   // he has seen the offer
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(level));
        CoreHub.Models.Get<CurrencyModel>().SetBalance(CurrencyTypeEnum.Soft, Coins, GenericOperationSource.DebugConsole);
        CoreHub.Models.Get<PlayerModel>().RefillLives(GenericOperationSource.DebugConsole);
        foreach (var boost in Enum.GetValues<BoostTypeEnum>())
            if (boost != BoostTypeEnum.Unknown)
                CoreHub.Models.Get<BoostsModel>().SetCount(boost, BoostsOfEach, GenericOperationSource.Unknown);
    }

    /// <summary>
    /// Buys the recommended upgrades that a player can pay before this level, if each level has brought him so many coins.
    /// </summary>
    public static void BuyEquipment(LevelId level, int coinsALevel = CoinsALevel)
    {
        if (CoreHub.ContextManager.Get<DatabasesContext>().RestaurantDB.GetRestaurant(level) is not { } restaurant)
            return;
        var owned = CoreHub.ContextManager.Get<StorageContext>().Get<EquipmentData>();
        var coins = 0;
        for (var next = 2; next <= level.Level; next++)
        {
            coins += coinsALevel;
            while (FindRecommended(next) is { } upgrade && GetPrice(upgrade) <= coins)
            {
                coins -= GetPrice(upgrade);
                owned.SetEnhancementState(upgrade.Id, GetState(upgrade).Complete());
            }
        }

        EnhancementUpgradeState GetState(EnhancementConfig upgrade) => owned.ObserveEnhancementState(upgrade.Id).Value;
        int GetNextLevel(EnhancementConfig upgrade) => GetState(upgrade).Level + 1;
        int GetPrice(EnhancementConfig upgrade) => upgrade.GetLevel(GetNextLevel(upgrade)).GetPrice(CurrencyTypeEnum.Soft).Amount;
        EnhancementConfig? FindRecommended(int next) => restaurant.EnhancementsDB
            .Where(upgrade => GetNextLevel(upgrade) < upgrade.TotalEnhancementLevels)
            .Where(upgrade => upgrade.GetRestaurantLevelLock(GetNextLevel(upgrade), restaurant.EquipmentDB) < next)
            .MinBy(upgrade => upgrade.GetLevel(GetNextLevel(upgrade)).RecommendedRestaurantLevel);
    }

    /// <summary>Opens the main menu of a player who has come to this level.</summary>
    public static void ToMenu(LevelId level)
    {
        To(level);
        CoreHub.ContextManager.Get<TutorialContext>().Teach();
        BeginAnew<MainMenuState>();
    }

    /// <summary>Starts this level for a player who has come to it.</summary>
    public static void ToLevel(LevelId level)
    {
        To(level);
        // The session of the menu is for another level, and lessons would end with it.
        CoreHub.ContextManager.Get<GameSessionContext>().StopSession();
        CoreHub.ContextManager.Get<TutorialContext>().Restart();   // what the menu would teach is for later
        CoreHub.States.SetStateData<LevelState>(new LevelState.StartData(level));
        BeginAnew<LevelState>();
    }

    /// <summary>
    /// Leads to the menu or a level from wherever the player is. Windows that stayed open on the way would go on showing another level.
    /// </summary>
    public static void BeginAnew<T>() where T : BaseRestorableState
    {
        CoreHub.ContextManager.ClearPreload();
        CoreHub.States.Switch<EmptyState>(callback: static _ => CoreHub.States.Open<T>());
    }
}
