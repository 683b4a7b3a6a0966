using Engine;
using Game.Events;
using Game.Models;
using Game.Progression;
using Game.Startup;
using SVCore;

namespace DevTools.Gallery;

/// <summary>
/// The league of a player at level 2-1, at one moment of its season: "league#new", "joined", "running", "won", "lost". "league-smiles#won" and
/// so on show the cup that counts smiles.
/// </summary>
static class LeaguePage
{
    const int Joined = 3, Winning = 60, Losing = 1;   // points

    static readonly DateTime _smileSeason = new(2030, 6, 3, 9, 0, 0, DateTimeKind.Utc), _season = _smileSeason.AddDays(7);

    [DrawnAs("league")]
    static void Show(string moment) => ShowAsync(moment, _season).Forget();

    [DrawnAs("league-smiles")]
    static void ShowSmiles(string moment) => ShowAsync(moment, _smileSeason).Forget();

    static async Task ShowAsync(string moment, DateTime start)
    {
        Calendar.Start = start;
        GameProgram.Start();
        await Wait.Until(static () => StatesManager.GameStarted && !CoreHub.States.IsBusy && !CoreHub.LoadingScreen.IsActive);
        var progress = CoreHub.Models.Get<ProgressModel>();
        progress.SetRestaurantUnlocked(2, true);
        progress.SetLevelCompleted(new(1, 42), true);
        var model = CoreHub.Models.Get<BattleEventModel>();
        model.RefreshSeason();
        if (moment is not ("" or "new"))
        {
            Earn(model, Joined);
            model.TakePendingPoints();
            model.SetPresented(true);
            if (moment != "joined")
                model.SetShownPlayerIndex(0);
        }
        if (moment is "running" or "won" or "lost")
        {
            Earn(model, moment == "lost" ? Losing : Winning);
            Calendar.Start += moment == "running" ? TimeSpan.FromHours(40) : TimeSpan.FromDays(3);
        }
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(progress.Current.Value));
        CoreHub.States.Get<MainMenuState>().Restart();
        CoreHub.States.SwitchToMainMenu();
        CloseOthersAsync().Forget();
    }

    /// <summary>Other events open their windows, too.</summary>
    static async Task CloseOthersAsync()
    {
        while (true)
        {
            if (!CoreHub.States.IsBusy && CoreHub.States.Current is not (MainMenuState or BattleEventState or BattleEventHelpState or BattleEventFailedState or RewardState))
                CoreHub.States.GoBack();
            await Wait.NextFrame();
        }
    }

    static void Earn(BattleEventModel model, int points) => model.AddPendingPoints(points, CoreHub.Time.Now, GenericOperationSource.DebugConsole);
}
