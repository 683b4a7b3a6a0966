using System.Linq;
using Engine;
using Game.Level;
using Game.Models;
using Game.Shop;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace Game.Tests.Ui;

/// <summary>The player's ways from the main menu into a level and back.</summary>
public sealed class MenuWalkTests : StartedGameTest
{
    static PlayerModel Player => CoreHub.Models.Get<PlayerModel>();

    static GameSessionContext Session => Window<GameSessionContext>();

    [Fact]
    public void Play_leads_through_the_briefing_into_the_level_and_a_pause_holds_its_time()
    {
        Window<UIMainMenuPlayButtonContext>().Play();
        WaitFor<BriefingState>();
        Window<UILevelBriefingContext>().Play();
        WaitFor<LevelState>();
        WaitForPlay();
        GameLoop.Play(1);

        Press(Key.Escape);
        WaitFor<PauseState>();
        var left = Session.EstimatedTimeInSec;
        GameLoop.Play(3);
        Assert.Equal(left, Session.EstimatedTimeInSec);

        Press(Key.Escape);
        WaitFor<LevelState>();
        GameLoop.Play(1);
        Assert.InRange(Session.EstimatedTimeInSec, left - 2, left - 0.5);
        Assert.Empty(Errors);
    }

    /// <summary>Neither padlocks before the first boost, nor orders and a bin before there are any. All coins are accounted for.</summary>
    [Theory]
    [InlineData(1, 0, 4)]
    [InlineData(2, 0, 4)]
    [InlineData(3, 0, 6)]
    [InlineData(10, 4, 6)]
    public void Briefing_and_victory_speak_only_of_what_the_player_has_met(int level, int boosts, int tasks)
    {
        if (level > 1)
            CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, level - 1), true);
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(new(1, level)));
        CoreHub.States.Open<BriefingState>();
        WaitFor<BriefingState>();
        GameLoop.Play(1);
        Assert.Equal(boosts, Window<UILevelBriefingContext>().Boosts.Count(static boost => boost.View is { IsActive: true }));

        StartLevel(1, level);
        WaitForPlay();
        Session.FinishLevel("test", LevelEndReason.DebugAction);
        WaitFor<LevelResultState>();
        GameLoop.Play(1);
        var rows = Window<UILevelCompletedContext>().GetAllInChildren<Binding.BaseListElement>()
            .Where(static row => row.SceneObject.IsActive).Select(static row => row.Data).OfType<UILevelCompletedContext.LevelTaskElement>().ToArray();
        Assert.Equal(tasks, rows.Length);
        Assert.Equal(CoreHub.States.Get<LevelResultState>().Data.Earnings.SoftRewards.Total, rows.Sum(static row => row.Reward));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_language_that_is_chosen_in_the_settings_is_spoken_in_the_menu_at_once()
    {
        CoreHub.States.Open<SettingsState>();
        WaitFor<SettingsState>();
        Texts.Select("ru");
        Press(Key.Escape);
        WaitFor<MainMenuState>();
        var menu = Words();
        CoreHub.States.RestartGame();
        WaitFor<MainMenuState>();   // which writes everything anew
        Assert.Equal(Words(), menu);

        static IEnumerable<string> Words() => Window<UIMainMenuContext>().GetAllInChildren<Text>().Concat(Window<UIMainMenuPlayButtonContext>().GetAllInChildren<Text>())
            .Select(static text => string.Concat(text.Content.Where(static sign => !char.IsDigit(sign)))).Where(static words => words != "").ToArray();
    }

    [Fact]
    public void Without_a_life_or_with_a_locked_button_there_is_no_way_into_a_level()
    {
        Player.AddLives(-Player.Lives.Value, GenericOperationSource.Unknown);
        Window<UIMainMenuPlayButtonContext>().Play();
        GameLoop.Play(1);
        Assert.IsNotType<BriefingState>(CoreHub.States.Current);

        Player.RefillLives(GenericOperationSource.Unknown);
        CoreHub.States.SwitchToMainMenu();
        WaitFor<MainMenuState>();
        using (CoreHub.States.Get<StartState>().GameFeatures.Lock(this, GameFeature.MenuLevelStartButton))
        {
            Window<UIMainMenuPlayButtonContext>().Play();
            GameLoop.Play(1);
            Assert.IsType<MainMenuState>(CoreHub.States.Current);
        }
        Window<UIMainMenuPlayButtonContext>().Play();
        WaitFor<BriefingState>();
    }

    [Fact]
    public void Back_in_the_frame_in_which_a_window_opens_does_not_end_the_game()
    {
        Window<UIMainMenuContext>().OpenInAppShop();
        GameLoop.Tick(1 / 60.0);
        Press(Key.Escape);
        WaitFor<InAppShopState>();
        Assert.False(App.IsQuitting);
    }

    [Fact]
    public void A_restart_asks_first_and_leads_back_through_the_briefing()
    {
        StartLevel(1, 2);
        Window<UIHUDTopbarContext>().DoPause();
        WaitFor<PauseState>();
        Window<UIPauseContext>().Restart();
        WaitFor<CustomDialogState>();
        Press(Key.Escape);   // no
        WaitFor<PauseState>();
        Assert.False(Session.IsLevelCompleted);

        Window<UIPauseContext>().Restart();
        WaitFor<CustomDialogState>();
        CoreHub.States.Get<CustomDialogState>().Data.Options[1].Callback!();
        WaitFor<BriefingState>();
        Assert.Equal(new LevelId(1, 2), CoreHub.States.Get<MainMenuState>().Data!.Level);
        Assert.Equal(1, Time.Scale);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_lesson_can_keep_the_player_in_its_level()
    {
        StartLevel(1, 1);
        var features = CoreHub.States.Get<StartState>().GameFeatures;
        using (features.Lock(this, GameFeature.LevelPause))
        {
            Window<UIHUDTopbarContext>().DoPause();
            GameLoop.Play(0.5);
            Assert.IsType<LevelState>(CoreHub.States.Current);
        }
        Window<UIHUDTopbarContext>().DoPause();
        WaitFor<PauseState>();
    }

    [Fact]
    public void Another_language_is_spoken_at_once_and_stays_chosen()
    {
        Window<UIMainMenuContext>().OpenSettings();
        WaitFor<SettingsState>();
        var choices = Window<UISettingsContext>().GetInChildren<Dropdown>(includeInactive: true)!;
        Assert.Equal(Texts.Locales.Count, choices.Options.Count);
        var german = choices.Options.FindIndex(static option => option.Text == "Deutsch");
        choices.Value = german;
        GameLoop.Play(0.1);
        Assert.Equal("de", Texts.Selected.Code);
        Press(Key.Escape);
        WaitFor<MainMenuState>();
        Window<UIMainMenuContext>().OpenSettings();
        WaitFor<SettingsState>();
        Assert.Equal((german, Texts.Locales.Count), (choices.Value, choices.Options.Count));
        Assert.Empty(Errors);
    }
}
