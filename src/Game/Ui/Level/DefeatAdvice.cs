using System.Linq;
using Game.Boosts;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Progression;
using SVCore;

namespace Game.Ui;

using Boost = BoostTypeEnum;
using Constraints = LevelConstraintConfig.Constraints;
using Parameter = EquipmentParameter;
using Result = LevelResultState.LevelResult;

/// <summary>Something that would have helped in a lost level: a boost that the player has, or an upgrade.</summary>
/// <param name="Words">What it is, and what it does.</param>
/// <param name="Upgrade">The upgrade to show in the kitchen; null for a boost.</param>
public readonly record struct DefeatAdvice(string Words, EnhancementConfig? Upgrade = null)
{
    /// <summary>
    /// Finds the boost that would have helped most, of those that the player has and did not take along. It costs him nothing.
    /// </summary>
    /// <returns>Null when he has none.</returns>
    public static DefeatAdvice? FindBoost(Result result, BoostsModel pocket, BoostDB boosts)
    {
        foreach (var type in FindHelpfulBoosts(result))
            if (pocket.GetState(type).CanUse && boosts.TryGet(type, out var boost))
                return new(LocKeys.UI.WindowLevelFailedBoostHelp.Localize(boost.LocalizedName.Get(), boost.LocalizedDescription.Get()));
        return null;
    }

    static Boost[] FindHelpfulBoosts(Result result) => result switch
    {
        { Reason: LevelEndReason.ConstraintFailed, Sender: nameof(Constraints.DropNotAllowed) } => [],
        { Reason: LevelEndReason.ConstraintFailed, Sender: nameof(Constraints.FliesNotAllowed) } => [Boost.InstantCleanup],
        { Reason: LevelEndReason.RunOutMainTime } =>
            [Boost.IncreaseVelocity, Boost.SpeedUpTimers, Boost.UniversalDish, Boost.InstantCleanup],
        { Target.Target: LevelTargetConfig.Targets.Bucks } =>
            [Boost.IncreasePrice, Boost.IncreasePatience, Boost.IncreaseVelocity, Boost.RefillPatience],
        _ =>
            [
                Boost.IncreasePatience, Boost.IncreaseVelocity, Boost.SpeedUpTimers, Boost.RefillPatience, Boost.FreezeClients,
                Boost.UniversalDish, Boost.InstantCleanup,
            ],
    };

    /// <summary>
    /// Finds an upgrade that is for sale: one that the player can pay now, if there is any, and of these the one he should have had first.
    /// </summary>
    /// <returns>Null when no upgrade would have changed anything.</returns>
    public static DefeatAdvice? FindUpgrade(Result result, EnhancementsContext upgrades, EnhancementParametersDB displays)
    {
        var helpful = FindHelpful(result);
        return upgrades.ActiveEnhancements
            .Where(upgrade => upgrades.IsNextLevelForSale(result.Level, upgrade))
            .OrderByDescending(upgrade => upgrades.CanPurchase(result.Level, upgrade))
            .ThenBy(upgrade => upgrades.GetNextLevel(upgrade).RecommendedRestaurantLevel)
            .Select(upgrade => Describe(upgrade, upgrades, displays, helpful))
            .FirstOrDefault(static advice => advice != null);
    }

    /// <summary>The numbers of equipment that matter for this defeat, the most important one first.</summary>
    static Parameter[] FindHelpful(Result result) => result switch
    {
        { Reason: LevelEndReason.ConstraintFailed, Sender: nameof(Constraints.DropNotAllowed) } => [],
        { Reason: LevelEndReason.ConstraintFailed, Sender: nameof(Constraints.FliesNotAllowed) } =>
            [Parameter.StainDelay, Parameter.CleanDuration],
        { Reason: LevelEndReason.RunOutMainTime } => [Parameter.Production, Parameter.CleanDuration, Parameter.Patience],
        { Target.Target: LevelTargetConfig.Targets.Bucks } =>
            [Parameter.Price, Parameter.AssignationPrice, Parameter.Tips, Parameter.Patience],
        _ => [Parameter.Patience, Parameter.Production, Parameter.CleanDuration],
    };

    static DefeatAdvice? Describe(
        EnhancementConfig upgrade, EnhancementsContext upgrades, EnhancementParametersDB displays, Parameter[] helpful)
    {
        var now = upgrade.GetLevel(upgrades.GetEnhancementState(upgrade.Id).Level);
        var next = upgrades.GetNextLevel(upgrade);
        var changes = EnhancementEffectsCalculator.GetDiffs(now, next, now, next);
        foreach (var parameter in helpful)
        {
            var change = changes.FirstOrDefault(change => change.Type == parameter);
            if (change.IsUnchanged || !displays.TryGet(parameter, out var display))
                continue;
            var gain = display.Tell(Math.Abs(change.Next - change.Prev));
            return new(WordsFor(parameter).Localize(next.LocalizedName.Get(), gain), upgrade);
        }
        return null;
    }

    static LocKey WordsFor(Parameter parameter) => parameter switch
    {
        Parameter.Patience => LocKeys.UI.WindowLevelFailedUpgradePatience,
        Parameter.Production => LocKeys.UI.WindowLevelFailedUpgradeProduction,
        Parameter.CleanDuration => LocKeys.UI.WindowLevelFailedUpgradeClean,
        Parameter.StainDelay => LocKeys.UI.WindowLevelFailedUpgradeFlies,
        _ => LocKeys.UI.WindowLevelFailedUpgradePrice,
    };
}
