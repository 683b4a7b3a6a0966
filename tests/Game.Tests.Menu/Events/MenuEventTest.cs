using System.Globalization;
using System.Linq;
using Engine;
using Game.Background;
using Game.Models;
using Game.Progression;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace Game.Tests.Events;

/// <summary>The main menu of a player for whom all events have opened, on any day.</summary>
public abstract class MenuEventTest : StartedGameTest
{
    protected static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    /// <summary>From noon of that day on.</summary>
    protected static void ComeOn(string day)
    {
        SetDay(day);
        if (CoreHub.Models.Get<ProgressModel>().Current.Value < new LevelId(2, 6))
            ReachLevel();
        GameLoop.Play(0.2);
    }

    /// <summary>The game was closed, at any moment, and is opened on that day.</summary>
    protected static void OpenAgainOn(string day)
    {
        GameLoop.Reset();
        SetDay(day);
        GameProgram.StartWithoutLessons();
        WaitForStart();
    }

    /// <summary>Closes what shows itself until something of this kind comes.</summary>
    protected static void LookFor<T>() where T : BaseState
    {
        for (var i = 0; i < 60 && !CoreHub.States.IsCurrentAndIdle<T>(); i++)
        {
            if (CoreHub.States.IsNotCurrentAndIdle<MainMenuState>())
                Press(Key.Escape);
            GameLoop.Play(0.5);
        }
        WaitFor<T>();
    }

    /// <summary>Plays until the disk has what the player has done.</summary>
    protected static void LetSave()
    {
        GameLoop.Play(2);
        var saving = AppServicesHost.Storage.SaveDirty();
        PlayUntil(() => saving.IsCompleted);
    }

    static void SetDay(string day) => Engine.Calendar.Start = DateTime.Parse(day, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal).AddHours(12) - TimeSpan.FromSeconds(Time.BootSeconds);

    static void ReachLevel()
    {
        var progress = CoreHub.Models.Get<ProgressModel>();
        progress.SetRestaurantUnlocked(2, true);
        progress.SetLevelCompleted(new(2, 5), true);
        CoreHub.Models.Get<PlayerModel>().EnhancementShopVisited.Value = true;   // it would open by itself
        Assert.Equal(new LevelId(2, 6), progress.Current.Value);
    }

    /// <summary>A new visit to the menu after a level, which looks for what it can show.</summary>
    protected static void ComeBackToMenu()
    {
        LookFor<MainMenuState>();
        PassLevel();
        CoreHub.States.Get<MainMenuState>().Restart();
        WaitFor<MainMenuState>();
    }

    /// <summary>Writes rewards as the tables do: "Soft:40 Hard:8".</summary>
    protected static string Write(IEnumerable<RewardAmount.ResolvedReward> rewards) =>
        string.Join(" ", rewards.Select(static reward => $"{reward.Reward!.Alias}:{reward.Amount.Value}"));
}
