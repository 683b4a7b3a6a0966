using System.Reactive;
using Engine.Streams;
using Game.Level;
using Game.Models;
using Game.Ui;
using SVCore;
using Observable = System.Reactive.Linq.Observable;

namespace Game.Tutorial;

/// <summary>Turns the attribute on the class of a lesson into the moments in which the lesson begins and ends.</summary>
public sealed class TutorialTriggerFactory(GameEvents events, StatesManager states)
{
    /// <summary>Gives a value in each moment in which the lesson may begin.</summary>
    public IObservable<Unit> CreateTrigger(ITutorialDescriptor? descriptor) => descriptor switch
    {
        LevelTutorialAttribute { Trigger: LevelTutorialTrigger.Menu } lesson => ObserveMenuBefore(lesson.LevelId),
        LevelTutorialAttribute { Trigger: LevelTutorialTrigger.Level } lesson => ObserveEntering(lesson.LevelId),
        TutorialAttribute lesson => ObserveEvent(lesson),
        _ => throw new ArgumentException("Unsupported descriptor type", nameof(descriptor)),
    };

    /// <summary>Gives a value when the lesson has to end. That of a level goes with the level; others stay until they are over.</summary>
    public IObservable<Unit> CreateStopTrigger(ITutorialDescriptor? descriptor) => descriptor is LevelTutorialAttribute
        ? events.OnSessionEnd.Where(_ => states.Current is not CutsceneState).Select(static _ => Unit.Default)
        : Observable.Never<Unit>();

    IObservable<Unit> ObserveMenuBefore(LevelId level) => events.OnSessionStart
        .Where(_ => CoreHub.ContextManager.Get<GameSessionContext>().LevelConfig?.Number == level)
        .Select(static _ => Unit.Default);

    IObservable<Unit> ObserveEntering(LevelId level) => ObserveStates()
        .Where(state => state is LevelState { Data: { HasConfigOverride: false, Level: var entered } } && entered == level)
        .Select(static _ => Unit.Default);

    IObservable<Unit> ObserveEvent(TutorialAttribute lesson) => events.OnEventPresentation
        .Where(shown => shown.Kind == lesson.Kind && (lesson.PresentationId == "" || lesson.PresentationId == shown.Id))
        .Select(static _ => Unit.Default);

    /// <summary>
    /// Gives the present state, and then each to which the player goes. A level to which he comes back, from a pause or with a second
    /// chance, does not count: he has been there all the time.
    /// </summary>
    IObservable<BaseState?> ObserveStates() => Observable.Defer(() => Observable
        .FromEvent<BaseState>(handler => states.StateChanged += handler, handler => states.StateChanged -= handler)
        .Where(static _ => GameSessionContext.Running is not { State: SessionState.Play })
        .StartWith(states.Current));
}
