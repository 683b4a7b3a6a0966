using System.Globalization;
using System.Linq;
using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Progression;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.Events;

/// <summary>
/// Whole events, day by day, in the real menu. The player comes every day, takes everything, and closes the game in between: at the
/// end he has got each reward of the tables once, and has seen it once.
/// </summary>
public sealed class EventMonthTests : MenuEventTest
{
    static readonly DateTime _first = new(2030, 6, 3);

    static CollectableEventsModel Collection => CoreHub.Models.Get<CollectableEventsModel>();

    [Theory]
    [InlineData(CompetitiveEventKind.Likes, 3)]
    [InlineData(CompetitiveEventKind.Plates, 10)]
    public void All_prizes_of_a_collection(CompetitiveEventKind kind, int firstDay)
    {
        var seen = new List<string>();
        for (var day = 0; day < 5; day++)
        {
            var date = _first.AddDays(firstDay + day).ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
            if (day == 0)
                ComeOn(date);
            else
                OpenAgainOn(date);
            var tiers = Window<DatabasesContext>().CollectableEventsConfig.GetEvent(kind)!.Tiers;
            // Three steps a day; those of the last day are still to be taken when the event is over.
            Collection.AddPoints(tiers.Skip(day * 3).Take(3).Sum(static tier => tier.ItemsNeeded), GenericOperationSource.LevelCompleted);
            if (day == 3)
                LetSave();
            else
                seen.AddRange(SeeAll());
        }
        var expected = Window<DatabasesContext>().CollectableEventsConfig.GetEvent(kind)!.Tiers.SelectMany(static tier => tier.Rewards).ToArray();
        Assert.Equal(Sum(expected.Select(static reward => $"{reward.Reward!.Alias}:{reward.AmountRange.Min}")), Sum(seen));
        AssertOwned(expected);
        Assert.Empty(Errors);
    }

    [Fact]
    public void All_chests_of_the_line() => OpenAll<EndlessTreasureModel, EndlessTreasureState>(8, static state => state.GetData());

    [Fact]
    public void All_blankets_of_the_trail() => OpenAll<EndlessTreasure_SnakeModel, EndlessTreasure_SnakeState>(6, static state => state.GetData());

    void OpenAll<TModel, TState>(int firstDay, Func<TState, TreasureStateData> data) where TModel : TreasureModel where TState : BaseState
    {
        ComeOn(_first.AddDays(firstDay).ToString("yyyy-MM-dd", CultureInfo.InvariantCulture));
        Purse.SetBalance(CurrencyTypeEnum.Soft, 1000, GenericOperationSource.DebugConsole);
        Purse.SetBalance(CurrencyTypeEnum.Hard, 100, GenericOperationSource.DebugConsole);
        var seen = new List<string>();
        for (var day = 0; day < 2; day++)
        {
            var lots = CoreHub.Models.Get<TModel>().Lots;
            LookFor<TState>();
            GameLoop.Play(1);
            for (var i = 0; i < lots.Count / 2; i++)
            {
                data(CoreHub.States.Get<TState>()).NextElement!.BuyAction.Invoke();
                GameLoop.Play(0.5);
                seen.AddRange(CoreHub.FloatingHintManager.Canvas!.GetAllInChildren<RewardHint>().Where(static hint => hint is { IsCompleted: false }).Select(static hint => $"{hint.Icon!.Sprite!.Name} {hint.Amount!.Content}"));
                GameLoop.Play(4);
            }
            LetSave();
            if (day == 0)
                OpenAgainOn(_first.AddDays(firstDay).ToString("yyyy-MM-dd", CultureInfo.InvariantCulture));
        }
        var all = CoreHub.Models.Get<TModel>().Lots;
        Assert.Equal(all.Count, CoreHub.Models.Get<TModel>().CurrentTier.Value);
        Assert.Equal(all.SelectMany(static lot => lot.Rewards).Select(static reward => $"{(TreasureLotView.IsCoins(reward) ? "ui/icon-coins" : reward.Icon!.Name)} {reward.AmountText}").Order(), seen.Order());
        Purse.Add(CurrencyTypeEnum.Soft, all.Where(static lot => lot.Price.CurrencyType == CurrencyTypeEnum.Soft).Sum(static lot => lot.Price.AmountValue) - 1000, GenericOperationSource.DebugConsole);
        Purse.Add(CurrencyTypeEnum.Hard, all.Where(static lot => lot.Price.CurrencyType == CurrencyTypeEnum.Hard).Sum(static lot => lot.Price.AmountValue) - 100, GenericOperationSource.DebugConsole);
        AssertOwned(all.SelectMany(static lot => lot.Rewards));
        Assert.Empty(Errors);
    }

    /// <summary>A Friday on which the hunt and the race begin, for a player who has seen no event yet.</summary>
    [Fact]
    public void A_race_can_still_be_won_by_those_who_set_off_on_Sunday_evening()
    {
        ComeOn("2030-06-09");
        var race = CoreHub.Models.Get<RaceEventModel>();
        race.RefreshSeason();
        Assert.InRange(race.Season.Value.SecondsLeft, 30 * 3600, 48 * 3600);   // from noon on
    }

    [Fact]
    public void Events_that_begin_together_come_one_after_the_other_and_each_closes_at_once()
    {
        ComeOn("2030-06-07");
        var shown = new List<string>();
        for (var i = 0; i < 100; i++)
        {
            GameLoop.Play(0.25);
            if (CoreHub.States.IsBusy || CoreHub.States.Current is MainMenuState)
                continue;
            shown.Add(CoreHub.States.Current!.GetType().Name);
            GameLoop.Play(1);   // to see what has opened
            Press(Key.Escape);
            GameLoop.Play(0.5);
        }
        Assert.Equal("CollectableEventState RaceEventState", string.Join(" ", shown));
        Assert.Empty(Errors);
    }

    /// <summary>Everything that the menu shows by itself, until it is quiet.</summary>
    static List<string> SeeAll()
    {
        var seen = new List<string>();
        RewardState.RewardData? last = null;
        for (var quiet = 0; quiet < 20; quiet++)
        {
            GameLoop.Play(0.5);
            if (CoreHub.States.Current is RewardState state && state.GetData() != last && CoreHub.States.IsCurrentAndIdle<RewardState>())
            {
                last = state.GetData();
                seen.AddRange(last.Entries.Select(static entry => $"{entry.Reward.Reward!.Alias}:{entry.Reward.Amount.Value}"));
            }
            if (CoreHub.States.Current is MainMenuState && !CoreHub.GameScheduler.IsBusy)
                continue;
            quiet = 0;
            if (CoreHub.States.IsNotCurrentAndIdle<MainMenuState>())
                Press(Key.Escape);
        }
        return seen;
    }

    /// <summary>How much of each, whatever the pieces in which it came.</summary>
    static IEnumerable<string> Sum(IEnumerable<string> rewards) => rewards.Select(static reward => reward.Split(':'))
        .GroupBy(static reward => reward[0], static reward => int.Parse(reward[1], CultureInfo.InvariantCulture)).Select(static sum => $"{sum.Key}:{sum.Sum()}").Order();

    /// <summary>Coins, crystals and tickets; amulets run out, and boosts are the player's from before.</summary>
    static void AssertOwned(IEnumerable<RewardAmount> rewards)
    {
        foreach (var currency in (CurrencyTypeEnum[])[CurrencyTypeEnum.Soft, CurrencyTypeEnum.Hard, CurrencyTypeEnum.SecondChanceTicket])
            Assert.Equal((currency, rewards.Where(reward => reward.Reward!.Alias == currency.ToString()).Sum(static reward => reward.AmountRange.Min)), (currency, Purse.GetBalance(currency)));
    }
}
