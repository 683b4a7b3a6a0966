using System.Linq;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Progression;
using SVCore;

namespace Game.Ui;

using Constraints = LevelConstraintConfig.Constraints;
using Parameter = EquipmentParameter;
using Result = LevelResultState.LevelResult;

/// <summary>An upgrade that would have helped in a lost level, and what it does.</summary>
public readonly record struct DefeatAdvice(EnhancementConfig Upgrade, string Words)
{
    /// <summary>
    /// Finds an upgrade that is for sale: one that the player can pay now, if there is any, and of these the one he should have had first.
    /// </summary>
    /// <returns>Null when no upgrade would have changed anything.</returns>
    public static DefeatAdvice? Find(Result result, EnhancementsContext upgrades, EnhancementParametersDB displays)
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
            return new(upgrade, WordsFor(parameter).Localize(next.LocalizedName.Get(), gain));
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
