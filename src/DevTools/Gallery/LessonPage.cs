using System.Linq;
using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>Plays a lesson from its first line in the real game: "lesson#waffles-1".</summary>
public static class LessonPage
{
    static readonly LevelId _opened = new(2, 10);   // all events have been unlocked by then

    [DrawnAs("lesson")]
    static void Show(string id)
    {
        GameConfigPostProcess.Include(new(7, 1));   // the beach has lessons too
        GameProgram.StartWithoutLessons();
        AutoPlayer.Begin();
        Scenes.Find<LessonPlayer>()!.LettersPerSecond = LessonPlayer.UsualLettersPerSecond;
        new SceneObject("Career").Add<CareerPlayer>();
        ShowAsync(id).Forget();
    }

    static async Task ShowAsync(string id)
    {
        await Wait.Until(static () => StatesManager.IsSettled);
        await BeginAsync(id);
    }

    /// <summary>Begins a lesson for a player who has had all others. Ends when it has begun.</summary>
    public static async Task BeginAsync(string id)
    {
        var context = CoreHub.ContextManager.Get<TutorialContext>();
        var ids = context.Registrations.Select(static lesson => lesson.Descriptor.Id);
        var lesson = context.Registrations.FirstOrDefault(lesson => lesson.Descriptor.Id == id)
            ?? throw new ArgumentException($"There is no lesson \"{id}\", but {string.Join(", ", ids)}.");
        context.Disable();
        context.Model.Completed.Clear();
        foreach (var other in context.Registrations)
            if (other != lesson)
                context.Model.Completed.Add(other.Descriptor.Id);
        context.Model.Current.Value = default;
        if (CoreHub.States.Current is not MainMenuState)
        {
            CoreHub.States.SwitchToMainMenu();
            await CoreHub.States.WaitForState<MainMenuState>();
        }
        context.Teach();
        switch (lesson.Descriptor)
        {
            case LevelTutorialAttribute { Trigger: LevelTutorialTrigger.Menu } inMenu:
                FastForward.ToMenu(inMenu.LevelId);
                break;
            case LevelTutorialAttribute inLevel:
                FastForward.ToLevel(inLevel.LevelId);
                break;
            case TutorialAttribute { Kind: EventPresentationKind.Collectable }:
                await OpenAsync<CollectableEventState>(CalendarFeatureNames.Collectable(CompetitiveEventKind.Likes));
                break;
            case TutorialAttribute { Kind: EventPresentationKind.EndlessTreasure }:
                await OpenAsync<EndlessTreasureState>(CalendarFeatureNames.EndlessTreasure);
                break;
            case TutorialAttribute ofEvent:
                FastForward.ToMenu(_opened);
                CoreHub.Models.Get<CandyEventModel>().IntroShown.Value = true;   // the panel of which the lesson speaks
                await CoreHub.States.WaitForState<MainMenuState>();
                CoreHub.GameScheduler.Clear();   // nothing else shall open by itself
                CoreHub.States.Get<StartState>().Events.OnEventPresentation.Invoke(new(ofEvent.Kind, ofEvent.PresentationId));
                break;
        }
        await Wait.Until(() => context.Running?.Descriptor == lesson);
    }

    /// <summary>Some events are explained in their own window.</summary>
    static async Task OpenAsync<T>(string feature) where T : BaseState
    {
        TreasurePage.HoldOnly(feature);
        FastForward.ToMenu(_opened);
        await CoreHub.States.WaitForState<MainMenuState>();
        CoreHub.GameScheduler.Clear();   // nothing else shall open by itself
        CoreHub.States.Open<T>();
    }
}
