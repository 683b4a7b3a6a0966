using System.Linq;
using Engine;
using Game.Background;
using Game.Events;
using Game.Models;
using Game.Progression;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using SVCore;
using Xunit.Abstractions;

namespace Game.Tests.Startup;

/// <summary>What the player hears of the game while he is away.</summary>
public sealed class NoticesTests(ITestOutputHelper output) : StartedGameTest
{
    const string Shown = "Notice: ";

    static EnhancementsContext Enhancements => Window<EnhancementsContext>();

    static PlayerModel Player => CoreHub.Models.Get<PlayerModel>();

    /// <summary>Brings the player to a level, with the money for better equipment.</summary>
    static void ComeTo(int level)
    {
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, level - 1), true);
        CoreHub.Models.Get<CurrencyModel>().SetBalance(CurrencyTypeEnum.Soft, 5000, GenericOperationSource.Unknown);
        Player.EnhancementShopVisited.Value = true;
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(new(1, level)));
        CoreHub.States.Get<MainMenuState>().Restart();
        WaitFor<MainMenuState>();
    }

    static void Buy(EnhancementConfig config)
    {
        CoreHub.States.Open<EnhancementShopState>();
        WaitFor<EnhancementShopState>();
        Window<UIEnhancementShopContext>().Select(config);
        Window<UIEnhancementShopContext>().Buy();
        GameLoop.Play(1);
    }

    static void Answer(string button)
    {
        WaitFor<CustomDialogState>();
        Window<UICustomDialogContext>().GetAllInChildren<Text>().First(text => text.SceneObject.IsActive && text.Content == button).GetInParents<Button>()!.Clicked.Invoke();
        WaitFor<EnhancementShopState>();
    }

    static EnhancementConfig[] ForSale() => [.. Enhancements.ActiveEnhancements.Where(static config => Enhancements.IsNextLevelForSale(CoreHub.Models.Get<ProgressModel>().Current.Value, config))
        .OrderBy(static config => Enhancements.GetNextLevel(config).DeliveryTime)];

    /// <summary>The question comes with the first thing to wait for, once in a run, and never again after a no.</summary>
    [Theory]
    [InlineData("LATER", SimplifiedPermissionStatus.Denied, SimplifiedPermissionStatus.NotAsked)]
    [InlineData("NO", SimplifiedPermissionStatus.Denied, SimplifiedPermissionStatus.Denied)]
    [InlineData("YES", SimplifiedPermissionStatus.Granted, SimplifiedPermissionStatus.Granted)]
    public void The_player_is_asked_whether_he_wants_notices(string answer, SimplifiedPermissionStatus now, SimplifiedPermissionStatus inTheNextRun)
    {
        ComeTo(12);
        var things = ForSale();
        Buy(things[0]);
        Answer(answer);
        Assert.Equal(now, Window<NotificationsContext>().GetPermissionStatus());
        Buy(things[1]);
        Assert.IsType<EnhancementShopState>(CoreHub.States.Current);

        Preferences.Save();
        GameLoop.Reset();
        GameProgram.StartWithoutLessons();
        WaitFor<MainMenuState>();
        Assert.Equal(inTheNextRun, Window<NotificationsContext>().GetPermissionStatus());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_learns_looks_at_the_first_thing_that_he_has_bought_by_himself_before_he_is_asked()
    {
        ComeTo(12);
        CoreHub.ContextManager.Get<TutorialContext>().Teach();
        var things = ForSale();
        Enhancements.PurchaseNextLevel(things[0].Id, skipDelivery: true);   // in its lesson
        Buy(things[1]);
        GameLoop.Play(1);
        Assert.IsType<EnhancementShopState>(CoreHub.States.Current);
        Buy(things[2]);
        Answer("LATER");
        Assert.Empty(Errors);
    }

    /// <summary>On its last evening, if it ends late enough where the player lives.</summary>
    [Theory]
    [InlineData("UTC", 1)]
    [InlineData("America/New_York", 1)]   // it ends at eight in the evening
    [InlineData("Asia/Kolkata", 0)]       // it ends before dawn
    public void The_end_of_an_event_is_announced_in_the_evening(string zone, int times)
    {
        Calendar.Zone = TimeZoneInfo.FindSystemTimeZoneById(zone);
        List<DateTime> heard = [];
        Log.Written += line =>
        {
            if (line.Text.StartsWith(Shown + LocKeys.LocalNotifications.EventEndBattleVictoriesTitle.Localize()))
                heard.Add(Calendar.Now);
        };
        Calendar.Start += TimeSpan.FromDays(7);   // a Monday with a league
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, 30), true);
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(new(1, 31)));
        CoreHub.States.Get<MainMenuState>().Restart();
        GameLoop.Play(5);
        var season = CoreHub.Models.Get<BattleEventModel>().Season.Value;
        Assert.True(season.IsActive);
        var end = Calendar.Now + (season.End - season.Clock());
        Window<NotificationsContext>().RequestPermission();
        Texts.Select("de");   // in which the game tells him
        GameLoop.Play(2);
        App.RaiseFocus(false);
        GameLoop.Play((end - Calendar.Now).TotalSeconds + 3600, 30);
        Assert.Equal(times, heard.Count);
        Assert.All(heard, time => Assert.True(time.Hour is 19 or 20 && time < end && time > end.AddHours(-5.1)));
        Assert.Empty(Errors);
    }

    /// <summary>See the output for what the player hears, and when.</summary>
    [Theory]
    [InlineData("Europe/Berlin")]
    [InlineData("America/New_York")]
    public void A_day_brings_two_notices_at_most_and_none_to_who_plays(string zone)
    {
        Calendar.Zone = TimeZoneInfo.FindSystemTimeZoneById(zone);
        Calendar.Start -= Calendar.Zone.GetUtcOffset(Calendar.Start);   // it is nine in the morning there, too
        var today = Calendar.Now.Date;
        List<(DateTime Time, string Text)> diary = [];
        Log.Written += line =>
        {
            if (line.Text.StartsWith(Shown))
                diary.Add((Calendar.Now, $"    {line.Text}"));
        };
        ComeTo(12);
        Do("opens the game", 10);
        Buy(ForSale()[^1]);
        Answer("YES");
        Do("buys what takes longest to be delivered, and wants notices", 5);
        Player.AddLives(-5, GenericOperationSource.Unknown);
        Do("loses his last life", 2);
        Leave(until: 14.75);
        Do("comes back for lunch and plays", 20);
        Player.AddLives(-5, GenericOperationSource.Unknown);
        Do("has bad luck again", 1);
        Texts.Select("de");
        Do("chooses another language", 1);
        Leave(until: 32);
        Do("opens the game the next morning", 60);
        Leave(until: 48);
        foreach (var (time, text) in diary)
            output.WriteLine($"{time:ddd HH:mm}  {text}");

        var notices = diary.Where(static entry => entry.Text.Contains(Shown)).ToArray();
        Assert.NotEmpty(notices);
        Assert.All(notices, static notice => Assert.InRange(notice.Time.Hour, 9, 20));
        Assert.Contains(LocKeys.LocalNotifications.LivesRestoredTitle.Localize(), notices[^1].Text);
        Assert.All(notices.GroupBy(static notice => notice.Time.Date), static day => Assert.InRange(day.Count(), 1, 2));
        Assert.Empty(Errors);

        void Do(string what, double minutes)
        {
            diary.Add((Calendar.Now, $"The player {what}."));
            GameLoop.Play(minutes * 60, 1);
        }

        // While he is away the game runs on behind other windows.
        void Leave(double until)
        {
            Do("does something else", 0);
            App.RaiseFocus(false);
            GameLoop.Play((today.AddHours(until) - Calendar.Now).TotalSeconds, 20);
            App.RaiseFocus(true);
        }
    }
}
