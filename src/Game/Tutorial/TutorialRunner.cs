using System.Reactive;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Level;

namespace Game.Tutorial;

/// <summary>
/// Begins a lesson when its moment has come, one at a time, and ends it. In each frame it first ends what is over; then another one can
/// begin. A moment that comes while a lesson runs is missed, but not for the lesson of an event that only waits for the player to come back to it.
/// </summary>
public sealed class TutorialRunner(TutorialContext context)
{
    readonly TutorialTriggerFactory _triggers = new(context.GameplayEvents, context.States);
    readonly TutorialManualScheduler _ends = new(), _starts = new();
    readonly CompositeDisposable _watched = [], _following = [];

    public bool IsRunning => Running != null;

    /// <summary>None between lessons.</summary>
    public TutorialScenario? Running { get; private set; }

    /// <summary>Nothing ends the lesson of an event that the player has turned his back on. It comes again with its event.</summary>
    bool IsFree => Running is not { } running || (running.Descriptor.Descriptor is TutorialAttribute && !running.IsTeaching);

    public bool IsCompleted(string id) => context.Model.Completed.Contains(id);

    /// <summary>Waits for the moment of every lesson that the player has not had yet.</summary>
    public void Start(IReadOnlyList<TutorialRegistration> lessons)
    {
        _watched.Clear();
        // A level that is open already tells so at once: the first lesson of the list shall have it, and not the first that listens.
        using var kick = new ReactiveValue<bool>();
        foreach (var lesson in lessons)
            if (!IsCompleted(lesson.Descriptor.Id))
                _watched.Add(_triggers.CreateTrigger(lesson.Descriptor).CombineLatest(kick.Where(static isReady => isReady), static (moment, _) => moment)
                    .DeliverOn(_starts).Where(_ => IsFree && !IsCompleted(lesson.Descriptor.Id)).Subscribe(_ => StartScenario(lesson)));
        kick.Value = true;
    }

    /// <summary>For good.</summary>
    public void Stop()
    {
        _watched.Clear();
        StopRunning();
    }

    public void Tick()
    {
        _ends.Tick();
        _starts.Tick();
    }

    /// <summary>A lesson that cannot even begin is none.</summary>
    void StartScenario(TutorialRegistration lesson)
    {
        StopRunning();
        if (context.Model.Current.Value.Id != lesson.Descriptor.Id)
            context.Model.Current.Value = TutorialModel.Step.Start(lesson.Descriptor.Id);
        try
        {
            var scenario = (TutorialScenario)Activator.CreateInstance(lesson.Scenario)!;
            Running = scenario.Init(context, lesson);
            _following.Add(_triggers.CreateStopTrigger(lesson.Descriptor).DeliverOn(_ends).Subscribe(_ => StopRunning()));
            scenario.OnComplete = () => _following.Add(_ends.Schedule(() => OnScenarioCompleted(scenario)));
            scenario.OnFail = () => _following.Add(_ends.Schedule(StopRunning));
            scenario.Start();
        }
        catch (Exception error)
        {
            Log.Exception(error);
            StopRunning();
            return;
        }
        context.GameplayEvents.OnTutorialStep.Invoke(new(lesson, 0));
    }

    /// <summary>Nothing is recorded: it comes again.</summary>
    void StopRunning()
    {
        _following.Clear();
        var scenario = Running;
        Running = null;
        scenario?.Dispose();
    }

    void OnScenarioCompleted(ITutorialScenario scenario)
    {
        StopRunning();
        if (!IsCompleted(scenario.Descriptor.Descriptor.Id))
            context.Model.Completed.Add(scenario.Descriptor.Descriptor.Id);
    }
}
