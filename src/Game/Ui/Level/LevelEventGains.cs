using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using SVCore;

namespace Game.Ui;

/// <summary>What a won level brings to the events that are running. Nothing is seen of it until the player comes to the menu.</summary>
public static class LevelEventGains
{
    public static void Add(LevelResultState.LevelResult result)
    {
        var databases = CoreHub.ContextManager.Get<DatabasesContext>();
        AddRacePoints(result);
        FeedPiggyBank(result, databases);
        CoreHub.Models.Get<BattlepassModel>().AddMedalsForLevel(result.Level, CoreHub.Models.Get<ProgressModel>().LevelAttempts);
        CoreHub.Models.Get<BattleEventModel>().AddPointsForLevel(result);
        CoreHub.Models.Get<CollectableEventsModel>().AddPointsForLevel(result);
    }

    static void AddRacePoints(LevelResultState.LevelResult result)
    {
        var model = CoreHub.Models.Get<RaceEventModel>();
        var race = model.Season.Value.Config;
        var points = CompetitivePointsRule.GetPoints(LevelResultSummary.From(result), race.Collectable, race.EasyMultiplier, race.HardMultiplier);
        model.AddPendingPoints(Numbers.ToCount(points), CoreHub.Time.Now, GenericOperationSource.LevelCompleted);
    }

    /// <summary>From the level on before which it opens, so that it is not empty when the player first sees it.</summary>
    static void FeedPiggyBank(LevelResultState.LevelResult result, DatabasesContext databases)
    {
        var next = CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB.GetNextNumber(result.Level);
        var piggyBank = CoreHub.Models.Get<PiggyBankModel>();
        if (!piggyBank.IsOpenIn(next))
            return;
        var coins = databases.FormulasEvaluator.Evaluate(FormulaId.PiggyBankFactor, result.Earnings.SoftRewards.Total);
        piggyBank.AddPending(Numbers.ToCount(Math.Round(coins, MidpointRounding.ToEven)), GenericOperationSource.LevelCompleted);
    }
}
