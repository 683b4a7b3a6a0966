using Engine;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using SVCore;

namespace Game.Tests.Events;

public sealed class WinStreakTests : StartedGameTest
{
    static CandyEventModel Streak => CoreHub.Models.Get<CandyEventModel>();

    static int Candies => CoreHub.Models.Get<CurrencyModel>().GetBalance(CurrencyTypeEnum.Candies);

    static void End(LevelId level, bool isWon) => StartState.Running!.Events.OnLevelCompleted.Invoke(new()
    {
        Level = level, Sender = "test", Earnings = new(), Rewards = new(), IsCompleted = isWon, Reason = LevelEndReason.UserRestart,
    });

    [Fact]
    public void Every_win_in_a_row_brings_more_sweets_until_a_level_is_lost()
    {
        var seen = new List<(int, int)>();
        foreach (var isWon in (bool[])[true, true, true, true, false])
        {
            End(new(1, 30), isWon);
            seen.Add((Streak.WinStreak.Value, Streak.GetCandies()));
        }
        Assert.Equal([(1, 3), (2, 5), (3, 7), (3, 7), (0, 0)], seen);
        End(new(1, 5), isWon: true);   // before the event opens
        Assert.Equal(0, Streak.WinStreak.Value);
    }

    [Fact]
    public void It_is_announced_once_and_gives_the_first_sweets_at_once()
    {
        CoreHub.Models.Get<PiggyBankModel>().MarkWindowShown();
        CoreHub.Models.Get<PlayerModel>().EnhancementShopVisited.Value = true;
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, 21), true);
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(new(1, 22)));
        CoreHub.States.Get<MainMenuState>().Restart();
        CoreHub.States.SwitchToMainMenu();
        WaitFor<CandyEventState>();
        Assert.Equal(3, Streak.GetCandies());
        Window<UICandyEventContext>().Play();
        WaitFor<BriefingState>();

        End(new(1, 30), isWon: false);
        CoreHub.States.SwitchToMainMenu();
        WaitFor<MainMenuState>();
        GameLoop.Play(5);
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
        Assert.Equal(0, Streak.WinStreak.Value);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Its_news_takes_nothing_from_whoever_has_won_already()
    {
        End(new(1, 30), isWon: true);
        End(new(1, 31), isWon: true);
        Streak.Begin();
        Assert.Equal(2, Streak.WinStreak.Value);
    }

    [Theory]
    [InlineData(1, 27, "constraint-orders")]
    [InlineData(2, 3, "burger-2")]
    public void The_jar_waits_until_a_lesson_has_spoken(int restaurant, int level, string lesson)
    {
        PlayLesson(new(restaurant, level), lesson);
        Assert.Equal(0, Candies);
        Tap(new(Screen.Width / 2, 80), rhythm: 0.5);
        GameLoop.Play(4);
        Assert.InRange(Candies, 1, 3);   // a guest may have taken one
    }

    [Fact]
    public void The_jar_does_not_open_while_a_lesson_waits_for_the_order_of_which_it_speaks()
    {
        PlayLesson(new(2, 8), "pineapple-2");
        Assert.True(Window<UICharacterSpeechContext>().IsActivated);
        Assert.Equal(0, Candies);
    }

    /// <summary>Wins a level, and plays the first seconds of the next one.</summary>
    static void PlayLesson(LevelId level, string lesson)
    {
        Streak.IntroShown.Value = true;
        var last = level with { Level = level.Level - 1 };
        End(last, isWon: true);
        var progress = CoreHub.Models.Get<ProgressModel>();
        progress.SetRestaurantUnlocked(level.Restaurant, true);
        progress.SetLevelCompleted(last, true);
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(level));
        CoreHub.States.Get<MainMenuState>().Restart();
        WaitFor<MainMenuState>();
        LetLessonsCome();
        StartLevel(level.Restaurant, level.Level);
        WaitForPlay();
        GameLoop.Play(5);
        Assert.Equal(lesson, Window<TutorialContext>().Running?.Descriptor.Descriptor.Id);
    }

    /// <summary>The jar is opened once in a level, and a pause takes nothing and gives nothing.</summary>
    [Fact]
    public void A_pause_neither_takes_sweets_nor_brings_new_ones()
    {
        Streak.IntroShown.Value = true;
        End(new(1, 30), isWon: true);
        StartLevel(1, 22);
        var (given, last) = (0, Candies);
        using var watch = CoreHub.Models.Get<CurrencyModel>().ObserveBalance(CurrencyTypeEnum.Candies).Subscribe(now => (given, last) = (given + Math.Max(0, now - last), now));
        WaitForPlay();
        for (var pauses = 0; pauses < 3; pauses++)
        {
            GameLoop.Play(pauses);   // the first one comes while they fly
            Window<UIHUDTopbarContext>().DoPause();
            WaitFor<PauseState>();
            Press(Key.Escape);
            WaitFor<LevelState>();
        }
        GameLoop.Play(3);
        Assert.Equal(3, given);
        Assert.Empty(Errors);
    }
}
