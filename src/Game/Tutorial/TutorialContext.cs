using System.Linq;
using System.Reflection;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Startup;
using Game.Ui;
using SVCore;
using Varnholt.Tools;

namespace Game.Tutorial;

/// <summary>Lets the game teach itself: knows all lessons, has what they need, and runs them as long as the game runs.</summary>
public sealed class TutorialContext : BaseDataContext
{
    const int FirstEventOrder = 1001;

    TutorialRunner? _runner;

    public GameFeatures GameFeatures { get; private set; } = null!;
    public GameEvents GameplayEvents { get; private set; } = null!;
    public DatabasesContext Databases { get; private set; } = null!;
    public StatesManager States { get; private set; } = null!;
    public InputManager Input { get; private set; } = null!;
    public TutorialModel Model { get; private set; } = null!;
    public ProgressModel Progress { get; private set; } = null!;

    /// <summary>False for developers who look at something else.</summary>
    internal static bool Teaches { get; set; } = true;

    /// <summary>The player wants no lessons.</summary>
    public bool IsDisabled => !Teaches || Model.Disabled.Value;

    /// <summary>A lesson is going on.</summary>
    public bool HasActivateTutorial => _runner is { IsRunning: true };

    /// <summary>The one that is going on.</summary>
    public TutorialScenario? Running => _runner?.Running;

    /// <summary>All lessons in the order of their names. Those of events are counted from 1001.</summary>
    public IReadOnlyList<TutorialRegistration> Registrations => field ??= FindLessons();

    /// <summary>After every start of the game.</summary>
    public void Initialize()
    {
        ResolveDependencies();
        GameplayEvents.OnVirtualCurrencyPurchase.AddListener(this, _ => AllowQuestionAboutNotices(), EventSubscribeFlags.OneSubscriberFromOneTarget);
        Restart();
    }

    /// <summary>
    /// The first upgrade belongs to a lesson, and the next one is the first that somebody has bought by himself: he shall look at it. The
    /// question whether he wants notices comes with the one after that.
    /// </summary>
    void AllowQuestionAboutNotices()
    {
        if (Progress.Current.Value.Restaurant > 1 || CoreHub.ContextManager.Get<EnhancementsContext>().CountUpgrades() > 1)
            GameFeatures.Unlock(this, GameFeature.EnhancementsWindowRequestNotifications);
    }

    void ResolveDependencies()
    {
        (Model, Progress) = (CoreHub.Models.Get<TutorialModel>(), CoreHub.Models.Get<ProgressModel>());
        (States, Input) = (CoreHub.States, CoreHub.Input);
        var start = States.Get<StartState>();
        (GameFeatures, GameplayEvents) = (start.GameFeatures, start.Events);
        Databases = CoreHub.ContextManager.Preload<DatabasesContext>(ContextFlags.KeepAlive);
    }

    /// <summary>Ends the lesson that is going on, and waits for the moments of all again.</summary>
    public void Restart()
    {
        _runner?.Stop();
        GameFeatures.UnlockAll(this);
        if (IsDisabled)
            return;
        GameFeatures.Lock(this, GameFeature.EnhancementsWindowRequestNotifications);
        _runner = new(this);
        _runner.Start(Registrations);
    }

    /// <summary>Also for somebody who had disabled them. Films come back with them.</summary>
    public void Teach()
    {
        Teaches = true;
        Premieres.AreShown = true;
        Model.Disabled.Value = false;
        Restart();
    }

    /// <summary>From now on there are no lessons.</summary>
    public void Disable()
    {
        _runner?.Stop();
        GameFeatures.UnlockAll(this);
        Model.Disabled.Value = true;
    }

    /// <summary>The lessons of levels come again, those of events do not.</summary>
    public void ResetLevelTutorials()
    {
        foreach (var lesson in Registrations)
            if (lesson.Descriptor is LevelTutorialAttribute)
                Model.Completed.Remove(lesson.Descriptor.Id);
    }

    protected override void OnUpdate() => _runner?.Tick();

    /// <summary>No lesson holds anything while the game begins anew.</summary>
    protected override void OnBeforeGameRestart() => _runner?.Stop();

    protected override void OnDestroy()
    {
        _runner?.Stop();
        base.OnDestroy();
    }

    static List<TutorialRegistration> FindLessons()
    {
        var (level, presented) = (1, FirstEventOrder);
        var lessons = new List<TutorialRegistration>();
        foreach (var type in DynamicTypesManager.GetCachedDerivedTypes<TutorialScenario>().OrderBy(static type => type.Name, StringComparer.Ordinal))
            if (type.GetCustomAttributes(inherit: false).OfType<ITutorialDescriptor>().FirstOrDefault() is { } descriptor)
                lessons.Add(new(type, descriptor, descriptor is TutorialAttribute ? presented++ : level++));
        return lessons;
    }
}
