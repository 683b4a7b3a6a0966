using Engine;
using Game.Events;
using Game.Models;
using Game.Progression;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>
/// The league of a player at level 2-1, at one moment of its season: "league#new", "league#earned", "league#joined", "league#running",
/// "league#won", "league#lost" and "league#rules". "league-smiles#won" and so on show the cup that counts smiles.
/// </summary>
static class LeaguePage
{
    static readonly DateTime _smileSeason = new(2030, 6, 3, 9, 0, 0, DateTimeKind.Utc), _season = _smileSeason.AddDays(7);

    [DrawnAs("league")]
    static void Show(string moment) => ShowAsync(moment, _season, 1).Forget();

    [DrawnAs("league-smiles")]
    static void ShowSmiles(string moment) => ShowAsync(moment, _smileSeason, 8).Forget();

    /// <param name="pointsPerLevel">What an easy level brings.</param>
    static async Task ShowAsync(string moment, DateTime start, int pointsPerLevel)
    {
        Calendar.Start = start;
        GameProgram.StartWithoutLessons();
        await Wait.Until(static () => StatesManager.IsSettled);
        CoreHub.ContextManager.Get<TutorialContext>().Disable();
        var progress = CoreHub.Models.Get<ProgressModel>();
        progress.SetRestaurantUnlocked(2, true);
        progress.SetLevelCompleted(new(1, 42), true);
        var model = CoreHub.Models.Get<BattleEventModel>();
        model.RefreshSeason();
        var (levels, later, window) = moment switch
        {
            "joined" => (3, TimeSpan.Zero, typeof(BattleEventState)),
            "running" => (22, TimeSpan.FromHours(40), typeof(BattleEventState)),
            "won" => (35, TimeSpan.FromDays(3), null),
            "lost" => (1, TimeSpan.FromDays(3), null),
            "earned" => (0, TimeSpan.Zero, null),
            "rules" => (0, TimeSpan.Zero, typeof(BattleEventHelpState)),
            _ => (0, TimeSpan.Zero, typeof(BattleEventState)),
        };
        if (levels > 0)
        {
            model.AddPendingPoints(levels * pointsPerLevel, CoreHub.Time.Now, GenericOperationSource.DebugConsole);
            model.TakePendingPoints();
            model.SetShownPlayerIndex(9);
        }
        if (moment == "earned")
            model.AddPendingPoints(3 * pointsPerLevel, CoreHub.Time.Now, GenericOperationSource.DebugConsole);
        Calendar.Start += later;
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(progress.Current.Value));
        CoreHub.States.Get<MainMenuState>().Restart();
        CoreHub.States.SwitchToMainMenu(callback: _ =>
        {
            if (window != null)
                CoreHub.States.Switch(CoreHub.States.Get(window)!, addToStack: true);
        });
        CloseOthersAsync().Forget();
    }

    /// <summary>Other events open their windows, too.</summary>
    static async Task CloseOthersAsync()
    {
        while (true)
        {
            if (!CoreHub.States.IsBusy && !IsOfLeague(CoreHub.States.Current))
                CoreHub.States.GoBack();
            await Wait.NextFrame();
        }
    }

    static bool IsOfLeague(BaseState? state) =>
        state is MainMenuState or BattleEventState or BattleEventHelpState or BattleEventFailedState or RewardState;
}
