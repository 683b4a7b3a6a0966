using Engine;
using Game.Background;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>
/// The treasures and the collectable events in the menu of a player who has come far enough, whatever day it is. What follows "#" is
/// how far he is in them, or what the last level has brought: "events/treasure#5", "events/likes#45".
/// </summary>
static class TreasurePage
{
    static readonly LevelId _level = new(2, 6);

    [DrawnAs("events/treasure")]
    static void ShowTreasure(string tier) => ShowAsync(CalendarFeatureNames.EndlessTreasure, () => CoreHub.Models.Get<EndlessTreasureModel>().SetCurrentTier(Number(tier))).Forget();

    [DrawnAs("events/trail")]
    static void ShowTrail(string tier) => ShowAsync(CalendarFeatureNames.EndlessTreasureSnake, () => CoreHub.Models.Get<EndlessTreasure_SnakeModel>().SetCurrentTier(Number(tier))).Forget();

    [DrawnAs("events/likes")]
    static void ShowLikes(string items) => ShowCollectable(CompetitiveEventKind.Likes, items);

    [DrawnAs("events/plates")]
    static void ShowPlates(string items) => ShowCollectable(CompetitiveEventKind.Plates, items);

    /// <summary>The menu beside which everything runs that can.</summary>
    [DrawnAs("events/all")]
    static void ShowAll() => ShowAllAsync().Forget();

    static async Task ShowAllAsync()
    {
        GameProgram.StartWithoutLessons();
        await Wait.Until(static () => StatesManager.IsSettled);
        FastForward.To(_level);
        Cheats.BeginEvents();
        await CoreHub.States.WaitForState<MainMenuState>();
        CoreHub.GameScheduler.Clear();   // nothing shall open by itself
    }

    static void ShowCollectable(CompetitiveEventKind kind, string items) =>
        ShowAsync(CalendarFeatureNames.Collectable(kind), () => CoreHub.Models.Get<CollectableEventsModel>().AddPoints(Number(items), GenericOperationSource.DebugConsole)).Forget();

    static int Number(string text) => int.TryParse(text, out var number) ? number : 0;

    static async Task ShowAsync(string feature, Action prepare)
    {
        GameProgram.StartWithoutLessons();
        await Wait.Until(static () => StatesManager.IsSettled);
        CoreHub.ContextManager.Get<TutorialContext>().Disable();   // lessons would come first
        HoldOnly(feature);
        FastForward.To(_level);
        prepare();
        CoreHub.States.Get<MainMenuState>().Restart();
    }

    /// <summary>Its season has begun, whatever day it is. No other event takes place.</summary>
    internal static void HoldOnly(string feature) => CoreHub.ContextManager.Get<DatabasesContext>().CalendarEventsConfig.ApplyGameConfig(new()
    {
        CalendarConfigPacket = Array.ConvertAll(AppServicesHost.GameConfig.Value!.CalendarConfigPacket!, entry => entry.id == feature ? Cheats.BeginToday(entry) : IsEvent(entry) ? Close(entry) : entry),
    });

    /// <summary>Others would open their windows, too.</summary>
    static bool IsEvent(CalendarConfigPacket entry) => entry.schedule != null || entry.id is CalendarFeatureNames.WinStreak or CalendarFeatureNames.PiggyBank;

    static CalendarConfigPacket Close(CalendarConfigPacket entry) => new() { id = entry.id, startingLevelId = new(99, 1) };
}
