using System.Reactive;
using Engine;
using Engine.Streams;
using Game.Level;
using Game.Ui;
using SVCore;
using Observable = System.Reactive.Linq.Observable;

namespace Game.Tutorial;

/// <summary>Turns what stands on the class of a lesson into the moments in which it begins and ends.</summary>
public sealed class TutorialTriggerFactory(GameEvents events, StatesManager states)
{
    /// <summary>Each value is a moment in which the lesson may begin.</summary>
    public IObservable<Unit> CreateTrigger(ITutorialDescriptor? descriptor) => descriptor switch
    {
        LevelTutorialAttribute { Trigger: LevelTutorialTrigger.Menu } lesson => events.OnSessionStart
            .Where(_ => CoreHub.ContextManager.Get<GameSessionContext>().LevelConfig?.Number == lesson.LevelId).Select(static _ => Unit.Default),
        LevelTutorialAttribute { Trigger: LevelTutorialTrigger.Level } lesson => ObserveStates()
            .Where(state => state is LevelState { Data: { HasConfigOverride: false, Level: var level } } && level == lesson.LevelId).Select(static _ => Unit.Default),
        TutorialAttribute lesson => events.OnEventPresentation
            .Where(shown => shown.Kind == lesson.Kind && (lesson.PresentationId == "" || lesson.PresentationId == shown.Id)).Select(static _ => Unit.Default),
        _ => throw new ArgumentException("Unsupported descriptor type", nameof(descriptor)),
    };

    /// <summary>The lesson of a level goes with it; others stay until they are over.</summary>
    public IObservable<Unit> CreateStopTrigger(ITutorialDescriptor? descriptor) =>
        descriptor is LevelTutorialAttribute ? events.OnSessionEnd.Where(_ => states.Current is not CutsceneState).Select(static _ => Unit.Default) : Observable.Never<Unit>();

    /// <summary>The present one first. Who comes back to his level, from a pause or with a second chance, has been there all the time.</summary>
    IObservable<BaseState?> ObserveStates() => Observable.Defer(() => Observable
        .FromEvent<BaseState>(handler => states.StateChanged += handler, handler => states.StateChanged -= handler)
        .Where(static _ => GameSessionContext.Running is not { State: SessionState.Play })
        .StartWith(states.Current));
}
