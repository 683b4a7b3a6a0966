using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using SVCore;

namespace Game.Ui;

/// <summary>Gives the running events what a won level brings them. The player sees it when he comes to the menu.</summary>
public static class LevelEventGains
{
    public static void Add(LevelResultState.LevelResult result)
    {
        AddRacePoints(result);
        FeedPiggyBank(result);
        CoreHub.Models.Get<BattlepassModel>().AddMedalsForLevel(result.Level, CoreHub.Models.Get<ProgressModel>().LevelAttempts);
        CoreHub.Models.Get<BattleEventModel>().AddPointsForLevel(result);
        CoreHub.Models.Get<CollectableEventsModel>().AddPointsForLevel(result);
    }

    static void AddRacePoints(LevelResultState.LevelResult result)
    {
        var model = CoreHub.Models.Get<RaceEventModel>();
        var race = model.Season.Value.Config;
        var summary = LevelResultSummary.From(result);
        var points = CompetitivePointsRule.GetPoints(summary, race.Collectable, race.EasyMultiplier, race.HardMultiplier);
        model.AddPendingPoints(Numbers.ToCount(points), CoreHub.Time.Now, GenericOperationSource.LevelCompleted);
    }

    /// <summary>The first coins come with the level before the piggy bank, so that it is not empty when the player first sees it.</summary>
    static void FeedPiggyBank(LevelResultState.LevelResult result)
    {
        var next = CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB.GetNextNumber(result.Level);
        var piggyBank = CoreHub.Models.Get<PiggyBankModel>();
        if (!piggyBank.IsOpenIn(next))
            return;
        var formulas = CoreHub.ContextManager.Get<DatabasesContext>().FormulasEvaluator;
        var coins = formulas.Evaluate(FormulaId.PiggyBankFactor, result.Earnings.SoftRewards.Total);
        piggyBank.AddPending(Numbers.ToCount(Math.Round(coins, MidpointRounding.ToEven)), GenericOperationSource.LevelCompleted);
    }
}
