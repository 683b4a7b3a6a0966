using System.Linq;
using Game.Boosts;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Shop;
using SVCore;

namespace Game.Ui;

using Boost = BoostTypeEnum;
using Constraints = LevelConstraintConfig.Constraints;
using Parameter = EquipmentParameter;
using Result = LevelResultState.LevelResult;

/// <summary>
/// Tells a player who has lost a level what he can do about it: only what he has or can pay. Whoever loses again hears something else,
/// as long as there is something else.
/// </summary>
public sealed class DefeatAdviceContext : BaseDataContext
{
    [InjectMark] readonly BoostsModel _boosts = null!;
    [InjectMark] readonly CurrencyModel _currencies = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly EnhancementsContext _upgrades = null!;
    [InjectMark] readonly GameSessionContext _session = null!;
    [InjectMark] readonly ShopModel _shop = null!;

    readonly List<string> _told = [];   // the latest words stand at the end
    Result? _lost;

    /// <param name="usual">What helps anybody against such a defeat. It is told first.</param>
    public DefeatAdvice Choose(Result result, string usual)
    {
        var all = FindAll(result, usual);
        // What was never told stands at -1, and so comes before what was told longest ago. Who comes back to the same result, such as
        // from an offer of lives, finds the same words, unless he has spent what they need.
        var advice = result == _lost
            ? all.MaxBy(advice => _told.IndexOf(advice.Words))
            : all.MinBy(advice => _told.IndexOf(advice.Words));
        _lost = result;
        _told.Remove(advice.Words);
        _told.Add(advice.Words);
        return advice;
    }

    /// <summary>Finds everything that can be told, one of each kind before a second boost.</summary>
    DefeatAdvice[] FindAll(Result result, string usual)
    {
        if (result.Reason == LevelEndReason.UserExit)
            return [new(usual)];
        DefeatAdvice[] boosts = [.. FindBoosts(result)];
        return [new(usual), .. boosts.Take(1), .. FindSecondChance(result), .. FindUpgrades(result), .. boosts.Skip(1)];
    }

    /// <summary>Finds boosts that would have helped, of those that the player has. They cost him nothing.</summary>
    IEnumerable<DefeatAdvice> FindBoosts(Result result)
    {
        foreach (var type in FindHelpfulBoosts(result))
            if (_boosts.GetState(type).CanUse && _databases.BoostDB.TryGet(type, out var boost))
            {
                var words = LocKeys.UI.WindowLevelFailedBoostHelp.Localize(boost.LocalizedName.Get(), boost.LocalizedDescription.Get());
                yield return new(words);
            }
    }

    /// <summary>Speaks of the second chance, or of the films that bring coins for it when the player has too few.</summary>
    IEnumerable<DefeatAdvice> FindSecondChance(Result result)
    {
        var isFree = _currencies.GetBalance(CurrencyTypeEnum.SecondChanceTicket) > 0;   // coupons are spent first
        if (isFree || !_session.GameFeatures.IsEnabled(GameFeature.GameSessionSecondChance))
            yield break;
        var price = SecondChanceController.GetPrice(_databases.FormulasEvaluator);
        if (!_currencies.Has(price))
        {
            if (FindFilm(price.Currency) is { } coins)
                yield return new(LocKeys.UI.WindowLevelFailedFilmHelp.Localize(coins, price.Amount));
        }
        else if (result.SecondChancesUsed == 0)
            yield return new(LocKeys.UI.WindowLevelFailedSecondChanceHelp.Localize(price.Amount));
    }

    /// <summary>How much the player gets for a film in the shop; null when there is none for him now.</summary>
    int? FindFilm(CurrencyTypeEnum currency) => _databases.TradesDB.Offers.Items
        .Where(lot => lot.Price.Kind == PriceKind.RewardedAd && _shop.CanWatchAd(lot.Id))
        .SelectMany(static lot => lot.PacketRewards)
        .Where(reward => reward.Currency == currency)
        .Select(static reward => (int?)reward.Amount)
        .FirstOrDefault();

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

    /// <summary>Finds upgrades that would have helped and can be paid now. The one that the player should have had first leads.</summary>
    IEnumerable<DefeatAdvice> FindUpgrades(Result result)
    {
        var helpful = FindHelpful(result);
        return _upgrades.ActiveEnhancements
            .Where(upgrade => _upgrades.IsNextLevelForSale(result.Level, upgrade) && _upgrades.CanPurchase(result.Level, upgrade))
            .OrderBy(upgrade => _upgrades.GetNextLevel(upgrade).RecommendedRestaurantLevel)
            .Select(upgrade => Describe(upgrade, helpful))
            .OfType<DefeatAdvice>();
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

    /// <summary>Tells what an upgrade changes; null when that would not have helped.</summary>
    DefeatAdvice? Describe(EnhancementConfig upgrade, Parameter[] helpful)
    {
        var now = upgrade.GetLevel(_upgrades.GetEnhancementState(upgrade.Id).Level);
        var next = _upgrades.GetNextLevel(upgrade);
        var changes = EnhancementEffectsCalculator.GetDiffs(now, next, now, next);
        foreach (var parameter in helpful)
        {
            var change = changes.FirstOrDefault(change => change.Type == parameter);
            if (change.IsUnchanged || !_databases.EnhancementParametersDB.TryGet(parameter, out var display))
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
