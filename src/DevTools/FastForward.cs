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
    const int Saved = 500;
    const int CoinsALevel = 100;

    /// <summary>The player has come exactly so far, and has the equipment for it, all lives, some boosts and some coins.</summary>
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
        CoreHub.Models.Get<PlayerModel>().SetPlanOfferShows(1);   // he has seen it
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(level));
        CoreHub.Models.Get<CurrencyModel>().SetBalance(CurrencyTypeEnum.Soft, Saved, GenericOperationSource.DebugConsole);
        CoreHub.Models.Get<PlayerModel>().RefillLives(GenericOperationSource.DebugConsole);
        foreach (var boost in Enum.GetValues<BoostTypeEnum>())
            if (boost != BoostTypeEnum.Unknown)
                CoreHub.Models.Get<BoostsModel>().SetCount(boost, 3, GenericOperationSource.Unknown);
    }

    /// <summary>What a player who stands before that level has bought in its restaurant, if each level before has brought him so many coins.</summary>
    public static void BuyEquipment(LevelId level, int coinsALevel = CoinsALevel)
    {
        if (CoreHub.ContextManager.Get<DatabasesContext>().RestaurantDB.GetRestaurant(level) is not { } restaurant)
            return;
        var owned = CoreHub.ContextManager.Get<StorageContext>().Get<EquipmentData>();
        var coins = 0;
        for (var next = 2; next <= level.Level; next++)
        {
            coins += coinsALevel;
            while (FindRecommended(next) is { } upgrade && GetNextLevel(upgrade).GetPrice(CurrencyTypeEnum.Soft).Amount is var price && price <= coins)
            {
                coins -= price;
                owned.SetEnhancementState(upgrade.Id, GetState(upgrade).Complete());
            }
        }

        EnhancementUpgradeState GetState(EnhancementConfig upgrade) => owned.ObserveEnhancementState(upgrade.Id).Value;
        EnhancementLevelData GetNextLevel(EnhancementConfig upgrade) => upgrade.GetLevel(GetState(upgrade).Level + 1);
        EnhancementConfig? FindRecommended(int next) => restaurant.EnhancementsDB
            .Where(upgrade => GetState(upgrade).Level + 1 < upgrade.TotalEnhancementLevels && upgrade.GetRestaurantLevelLock(GetState(upgrade).Level + 1, restaurant.EquipmentDB) < next)
            .MinBy(upgrade => GetNextLevel(upgrade).RecommendedRestaurantLevel);
    }

    /// <summary>And lets him stand in the main menu before it.</summary>
    public static void ToMenu(LevelId level)
    {
        To(level);
        CoreHub.ContextManager.Get<TutorialContext>().Teach();
        CoreHub.States.Get<MainMenuState>().Restart();
        CoreHub.States.SwitchToMainMenu(addToStack: true);
    }

    /// <summary>And lets him play it.</summary>
    public static void ToLevel(LevelId level)
    {
        To(level);
        CoreHub.ContextManager.Get<GameSessionContext>().StopSession();   // that of the menu is for another level, and lessons would end with it
        CoreHub.ContextManager.Get<TutorialContext>().Restart();          // what the menu would teach is for later
        CoreHub.States.SetStateData<LevelState>(new LevelState.StartData(level));
        CoreHub.States.Get<LevelState>().Restart();   // he may be playing another one
        CoreHub.States.Switch<LevelState>(addToStack: true);
    }
}
