using Game.Config;
using Game.Level;
using Game.Models;
using Game.Progression;

namespace Game.Ui;

/// <summary>Knows what the player earns by how well he has served. A lost level has bonuses too, but nobody pays them out.</summary>
public static class LevelBonuses
{
    public static void Add(LevelResultState.LevelResult result, FormulasEvaluator formulas)
    {
        var stats = result.Stats;
        var earnings = result.Earnings;
        var earnedPart = earnings.Earned.Total / (float)Math.Max(earnings.Possible.Total, 1);
        Add(GenericOperationSource.EarnedBucksBonus, formulas.Evaluate(FormulaId.CoinsForAllBucksCollected, earnedPart));
        Add(GenericOperationSource.LikesBonus, formulas.Evaluate(FormulaId.CoinsPerLike, stats.Likes));
        Add(GenericOperationSource.SmilesBonus, formulas.Evaluate(FormulaId.CoinsPerSmile, stats.Smiles));
        var isAllServed = stats.ServedWishes >= stats.BoundWishes;
        Add(GenericOperationSource.AllWishesCompletedBonus, isAllServed ? formulas.Evaluate(FormulaId.CoinsForAllWishesCompletion) : 0);
        Add(GenericOperationSource.CleanRunBonus, stats.IsClean ? formulas.Evaluate(FormulaId.CoinsForCleanRun) : 0);
        Add(GenericOperationSource.NoDropBonus, stats.NoDrop ? formulas.Evaluate(FormulaId.CoinsForInventory) : 0);

        var upgradeCurrency = EnhancementsContext.GetUpgradeCurrency(result.Level);
        if (upgradeCurrency != CurrencyTypeEnum.Soft)
        {
            earnings.UpgradeCurrency = upgradeCurrency;
            earnings.UpgradePoints.Add(1, GenericOperationSource.LevelCompleted);
        }

        void Add(GenericOperationSource source, double coins) => earnings.SoftRewards.Add((int)Math.Floor(coins), source);
    }
}
