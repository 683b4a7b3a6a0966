using System.Linq;
using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Progression;
using Game.Tutorial;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.Events;

/// <summary>
/// A whole season, day by day, in the real menu: the player wins some levels, takes what he has earned, and now and then closes the game. At the end he
/// has got each reward of the table once, and has seen it once.
/// </summary>
public sealed class SeasonMonthTests : MenuEventTest
{
    const GenericOperationSource Reason = GenericOperationSource.DebugConsole;
    const int Days = 30, GoldenFrom = 9, WinsADay = 5;

    static BattlepassModel Pass => CoreHub.Models.Get<BattlepassModel>();

    static BattlepassConfig Config => Window<DatabasesContext>().BattlepassConfig;

    static UIBattlepassContext Menu => Window<UIBattlepassContext>();

    [Fact]
    public void All_prizes_of_the_season_menu()
    {
        var (seen, extra) = (new List<string>(), 0);
        for (var day = 1; day <= Days; day++)
        {
            if (day % 7 == 0)
                OpenAgainOn($"2030-06-{day:00}");
            else
                ComeOn($"2030-06-{day:00}");
            for (var i = 0; i < WinsADay; i++)
                Pass.AddMedalsForLevel(new(2, 6), attempt: 1);
            if (day == GoldenFrom)
                Pass.SetVipActive(true, Reason);
            SeeMedalsArrive();
            extra += TakeAll(seen);
            if (day % 7 == 6 || day == Days)
                LetSave();
        }
        Assert.Equal((true, 0, Days * WinsADay * 3), (Pass.IsComplete, Pass.ExtraRewardCount, Pass.TotalMedals.Value + extra * Pass.MedalsPerExtraReward + Config.Levels.Sum(static level => level.MedalsNeeded)));
        var expected = Config.Levels.SelectMany(static level => level.CommonRewards.Concat(level.PremiumRewards)).Concat(Enumerable.Repeat(Config.FinalRewards[0], extra)).ToArray();
        Assert.Equal(expected.Select(static reward => $"{reward.Icon!.Name} {reward.AmountText}").Order(), seen.Order());
        foreach (var currency in (CurrencyTypeEnum[])[CurrencyTypeEnum.Soft, CurrencyTypeEnum.Hard, CurrencyTypeEnum.SecondChanceTicket])
            Assert.Equal((currency, expected.Where(reward => reward.Reward!.Alias == currency.ToString()).Sum(static reward => reward.AmountRange.Min)), (currency, Purse.GetBalance(currency)));

        OpenAgainOn("2030-07-01");   // nothing is left, and nothing comes again
        LookFor<BattlepassCompleteState>();
        Assert.True(CoreHub.States.Get<BattlepassCompleteState>().Data!.AllCollected);
        GameLoop.Play(4);   // to read what has opened
        Press(Key.Escape);
        GameLoop.Play(0.5);
        Assert.Equal((86, 0), (Pass.CurrentSeason.Value, Pass.CurrentTier.Value));
        Assert.Empty(Errors);
    }

    /// <summary>A league begins on the day on which June's season is over. Its window leads into a level.</summary>
    [Fact]
    public void Nothing_leads_into_a_level_before_the_end_of_a_season_has_been_seen()
    {
        ComeOn("2030-06-29");
        SeeMedalsArrive();
        LetSave();
        OpenAgainOn("2030-07-01");
        PlayUntil(CoreHub.States.IsNotCurrentAndIdle<MainMenuState>);
        Assert.IsType<BattlepassCompleteState>(CoreHub.States.Current);
        GameLoop.Play(1.5);
        Press(Key.Escape);
        LookFor<MainMenuState>();
        Assert.Equal(86, Pass.CurrentSeason.Value);
        ComeBackToMenu();
        LookFor<BattleEventState>();
    }

    [Fact]
    public void The_last_hour_of_a_season_is_told_in_minutes()
    {
        ComeOn("2030-06-30");
        CloseOthers();
        Engine.Calendar.Start = Engine.Calendar.Start.AddHours(11.8);
        OpenSeasonMenu();
        var text = Menu.Transform.Find("Panel/Body/Time/Text")!.Get<Text>()!.Content;
        Assert.Matches("^1[01]:[0-9]{2}$", text);
    }

    /// <summary>Lets new medals arrive, as after a level. Other events show themselves meanwhile.</summary>
    static void SeeMedalsArrive()
    {
        Window<TutorialContext>().Disable();   // lessons are about something else
        CloseOthers();
        CoreHub.States.Get<MainMenuState>().Restart();
        CloseOthers();
        Assert.Equal(0, Pass.PendingMedals.Value);
    }

    static void CloseOthers()
    {
        for (int i = 0, quiet = 0; i < 300 && quiet < 4; i++, quiet++)
        {
            GameLoop.Play(0.3);
            if (CoreHub.States.IsNotCurrentAndIdle<MainMenuState>())
                Press(Key.Escape);
            if (CoreHub.GameScheduler.IsBusy || !CoreHub.States.IsCurrentAndIdle<MainMenuState>())
                quiet = 0;
        }
    }

    static void OpenSeasonMenu()
    {
        CoreHub.GameScheduler.Clear();
        for (var i = 0; i < 100 && !CoreHub.States.IsCurrentAndIdle<BattlepassState>(); i++)
        {
            if (CoreHub.States.IsCurrentAndIdle<MainMenuState>())
                Window<UIMainMenuContext>().GetInChildren<BattlepassWidget>(includeInactive: true)!.OpenBattlepass();
            else if (!CoreHub.States.IsBusy)
                Press(Key.Escape);
            GameLoop.Play(0.3);
        }
        WaitForMenu();
    }

    /// <summary>Taps everything that can be taken, twice.</summary>
    /// <returns>How often the main prize was among it.</returns>
    static int TakeAll(List<string> seen)
    {
        OpenSeasonMenu();
        for (var i = 0; i < Menu.Items.Count; i++)
            foreach (var isGolden in (bool[])[false, true])
            {
                if ((isGolden ? Menu.Items[i].GoldRewardCollectState : Menu.Items[i].FreeRewardCollectState).Value != UIBattlepassContext.CollectStateEnum.Available)
                    continue;
                for (var tap = 0; tap < 2; tap++)
                    if (isGolden)
                        Menu.Items[i].Click2();
                    else
                        Menu.Items[i].Click1();
                See(seen);
            }
        var count = 0;
        while (Pass.VipActive.Value && Pass.ExtraRewardCount > 0)
        {
            count++;
            Menu.CollectMainReward();
            See(seen);
        }
        Menu.Close();
        GameLoop.Play(0.5);
        return count;
    }

    static void WaitForMenu()
    {
        WaitFor<BattlepassState>();
        for (var i = 0; i < 100 && !Menu.IsWindowReady; i++)
            GameLoop.Play(0.1);
    }

    /// <summary>Notes the rewards that are shown: a single one rises from where it lay, several come in a window of their own.</summary>
    static void See(List<string> seen)
    {
        GameLoop.Play(0.3);
        seen.AddRange(CoreHub.FloatingHintManager.Canvas!.GetAllInChildren<RewardHint>().Where(static hint => !hint.IsCompleted).Select(static hint => $"{hint.Icon!.Sprite!.Name} {hint.Amount!.Content}"));
        if (!CoreHub.States.IsBusy && CoreHub.States.Current is BattlepassState)
        {
            GameLoop.Play(2);
            return;
        }
        WaitFor<RewardState>();
        seen.AddRange(CoreHub.States.Get<RewardState>().GetData().Entries.Select(static entry => $"{entry.Reward.Icon!.Name} {entry.Reward.AmountText}"));
        LookForMenu();
    }

    static void LookForMenu()
    {
        for (var i = 0; i < 60 && CoreHub.States.Current is RewardState; i++)
        {
            Press(Key.Escape);
            GameLoop.Play(0.5);
        }
        WaitForMenu();
    }
}
