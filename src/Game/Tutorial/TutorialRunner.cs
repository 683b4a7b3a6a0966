using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Level;

namespace Game.Tutorial;

/// <summary>
/// Begins a lesson when its moment has come, one at a time, and ends it. In each frame it first ends what is over; then another lesson
/// can begin. A moment that comes while a lesson runs is missed, unless that lesson belongs to an event and only waits for the player
/// to come back to it.
/// </summary>
public sealed class TutorialRunner(TutorialContext context)
{
    readonly TutorialTriggerFactory _triggers = new(context.GameplayEvents, context.States);
    readonly TutorialManualScheduler _ends = new(), _starts = new();

    /// <summary>Waits for the moments in which lessons begin.</summary>
    readonly CompositeDisposable _watched = [];

    /// <summary>Waits for the end of the lesson that runs.</summary>
    readonly CompositeDisposable _following = [];

    public bool IsRunning => Running != null;

    /// <summary>The lesson that runs. Null between lessons.</summary>
    public TutorialScenario? Running { get; private set; }

    /// <summary>
    /// True when a lesson may begin. Nothing else would end the lesson of an event that the player has turned his back on, and it comes
    /// again with its event.
    /// </summary>
    bool IsFree => Running == null || (Running.Descriptor.Descriptor is TutorialAttribute && !Running.IsTeaching);

    public bool IsCompleted(string id) => context.Model.Completed.Contains(id);

    /// <summary>Waits for the moment of every lesson that the player has not had yet.</summary>
    public void Start(IReadOnlyList<TutorialRegistration> lessons)
    {
        _watched.Clear();
        // A level that is open already tells so at once: the first lesson of the list shall have it, and not the first that listens.
        using var areAllWatched = new ReactiveValue<bool>();
        foreach (var lesson in lessons)
            if (!IsCompleted(lesson.Descriptor.Id))
                _watched.Add(Watch(lesson, areAllWatched));
        areAllWatched.Value = true;
    }

    IDisposable Watch(TutorialRegistration lesson, IObservable<bool> areAllWatched) => _triggers.CreateTrigger(lesson.Descriptor)
        .CombineLatest(areAllWatched.Where(static areThey => areThey), static (moment, _) => moment)
        .DeliverOn(_starts)
        .Where(_ => IsFree && !IsCompleted(lesson.Descriptor.Id))
        .Subscribe(_ => StartScenario(lesson));

    /// <summary>Ends the lesson that runs, and begins no other.</summary>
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

    /// <summary>Begins a lesson. Nothing is left of one that fails already here.</summary>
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

    /// <summary>Ends the lesson that runs without counting it as done, so that it comes again.</summary>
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
