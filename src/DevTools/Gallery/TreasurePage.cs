using System.Linq;
using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Progression;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>
/// The treasures and the collectable events in the menu of a player who has come far enough, whatever day it is. "events/treasure#5"
/// shows a player who has taken five presents, and "events/likes#45" one who has earned 45 likes in his last level.
/// </summary>
static class TreasurePage
{
    static readonly LevelId _level = new(2, 6);

    [DrawnAs("events/treasure")]
    static void ShowTreasure(string tier) => ShowAsync(CalendarFeatureNames.EndlessTreasure,
        () => CoreHub.Models.Get<EndlessTreasureModel>().SetCurrentTier(Number(tier))).Forget();

    [DrawnAs("events/trail")]
    static void ShowTrail(string tier) => ShowAsync(CalendarFeatureNames.EndlessTreasureSnake,
        () => CoreHub.Models.Get<EndlessTreasure_SnakeModel>().SetCurrentTier(Number(tier))).Forget();

    [DrawnAs("events/likes")]
    static void ShowLikes(string items) => ShowCollectable(CompetitiveEventKind.Likes, items);

    [DrawnAs("events/plates")]
    static void ShowPlates(string items) => ShowCollectable(CompetitiveEventKind.Plates, items);

    /// <summary>Opens the menu while all events take place, and with so many deliveries on their way: "events/all#2".</summary>
    [DrawnAs("events/all")]
    static void ShowAll(string deliveries) => ShowAllAsync(Number(deliveries)).Forget();

    internal static async Task ShowAllAsync(int deliveries)
    {
        GameProgram.StartWithoutLessons();
        await Wait.Until(static () => StatesManager.IsSettled);
        FastForward.To(_level);
        Cheats.BeginEvents();
        await CoreHub.States.WaitForState<MainMenuState>();
        CoreHub.GameScheduler.Clear();   // nothing shall open by itself
        var upgrades = CoreHub.ContextManager.Get<EnhancementsContext>();
        foreach (var upgrade in upgrades.ActiveEnhancements.Take(deliveries))
            upgrades.PurchaseNextLevel(upgrade.Id);
    }

    static void ShowCollectable(CompetitiveEventKind kind, string items) => ShowAsync(CalendarFeatureNames.Collectable(kind),
        () => CoreHub.Models.Get<CollectableEventsModel>().AddPoints(Number(items), GenericOperationSource.DebugConsole)).Forget();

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

    /// <summary>Lets this event begin today, and no other one take place: others would open their windows, too.</summary>
    internal static void HoldOnly(string feature) => Cheats.ChangeEvents(entry =>
    {
        if (entry.id == feature)
            return Cheats.BeginToday(feature);
        return IsEvent(entry) ? Close(entry) : entry;
    });

    static bool IsEvent(CalendarConfigPacket entry) =>
        entry.schedule != null || entry.id is CalendarFeatureNames.WinStreak or CalendarFeatureNames.PiggyBank;

    static CalendarConfigPacket Close(CalendarConfigPacket entry) => new() { id = entry.id, startingLevelId = new(99, 1) };
}
