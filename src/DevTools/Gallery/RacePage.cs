using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>
/// The race at one of its moments, whatever day it is: "race#new", "race#running" after some hours with new points, "race#won" and
/// "race#lost".
/// </summary>
static class RacePage
{
    const string Race = "RaceVictories";

    static readonly LevelId _level = new(2, 6);

    [DrawnAs("race")]
    static void Show(string moment) => ShowAsync(moment).Forget();

    static async Task ShowAsync(string moment)
    {
        GameProgram.StartWithoutLessons();
        await Wait.Until(static () => StatesManager.IsSettled);
        var calendar = CoreHub.ContextManager.Get<DatabasesContext>().CalendarEventsConfig;
        calendar.ApplyGameConfig(new() { CalendarConfigPacket = [Cheats.BeginToday(Race)] });
        FastForward.To(_level);
        CoreHub.Models.Get<PiggyBankModel>().MarkWindowShown();
        CoreHub.Models.Get<CandyEventModel>().IntroShown.Value = true;
        CoreHub.Models.Get<PlayerModel>().EnhancementShopVisited.Value = true;
        var model = CoreHub.Models.Get<RaceEventModel>();
        model.RefreshSeason();
        var (hours, points) = moment switch
        {
            "running" => (9, 5),
            "won" => (1, 8),
            "lost" => (70, 4),
            _ => (0, 0),
        };
        if (hours > 0)
        {
            var start = CoreHub.Time.Now - TimeSpan.FromHours(hours);
            model.MarkStarted(start);
            model.SetPresented(true);
            model.AddPendingPoints(points, start + TimeSpan.FromMinutes(40), GenericOperationSource.DebugConsole);
        }
        CoreHub.States.Get<MainMenuState>().Restart();
        if (moment == "running")
        {
            await CoreHub.States.WaitForState<MainMenuState>();
            await Wait.Seconds(4);
            CoreHub.States.Open<RaceEventState>();
        }
    }
}
