using System.Linq;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Ui;
using SVCore;
using Varnholt.Tools;

namespace Game.Tutorial;

/// <summary>Lets the game teach itself: knows all lessons, has what they need, and runs them as long as the game runs.</summary>
public sealed class TutorialContext : BaseDataContext
{
    [InjectMark] public readonly GameEvents GameplayEvents = null!;
    [InjectMark] public readonly DatabasesContext Databases = null!;
    [InjectMark] public readonly TutorialModel Model = null!;
    [InjectMark] public readonly ProgressModel Progress = null!;

    const int FirstEventOrder = 1001;

    TutorialRunner? _runner;

    public GameFeatures GameFeatures { get; private set; } = null!;

    public StatesManager States => CoreHub.States;

    public InputManager Input => CoreHub.Input;

    /// <summary>False for developers who look at something else.</summary>
    internal static bool Teaches { get; set; } = true;

    /// <summary>True while the player wants no lessons.</summary>
    public bool IsDisabled => !Teaches || Model.Disabled.Value;

    /// <summary>True while a lesson is going on.</summary>
    public bool HasActivateTutorial => _runner is { IsRunning: true };

    /// <summary>The lesson that is going on. Null between lessons.</summary>
    public TutorialScenario? Running => _runner?.Running;

    /// <summary>All lessons in the order of their names. Those of events are counted from 1001.</summary>
    public IReadOnlyList<TutorialRegistration> Registrations => field ??= FindLessons();

    /// <summary>Begins to teach. Call this after every start of the game.</summary>
    /// <param name="features">The features of this start.</param>
    public void Initialize(GameFeatures features)
    {
        GameFeatures = features;
        GameplayEvents.OnVirtualCurrencyPurchase
            .AddListener(this, _ => AllowQuestionAboutNotices(), EventSubscribeFlags.OneSubscriberFromOneTarget);
        Restart();
    }

    /// <summary>
    /// The player buys the first upgrade with a lesson, and shall look at the next one, the first that he has bought by himself. The
    /// question whether he wants notices comes with the one after that.
    /// </summary>
    void AllowQuestionAboutNotices()
    {
        if (Progress.Current.Value.Restaurant > 1 || CoreHub.ContextManager.Get<EnhancementsContext>().CountUpgrades() > 1)
            GameFeatures.Unlock(this, GameFeature.EnhancementsWindowRequestNotifications);
    }

    /// <summary>Ends the lesson that is going on, and waits for the moments of all lessons again.</summary>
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

    /// <summary>Lets lessons and films come, even if the player had switched lessons off.</summary>
    public void Teach()
    {
        Teaches = true;
        Premieres.AreShown = true;
        Model.Disabled.Value = false;
        Restart();
    }

    /// <summary>Switches lessons off, also for the next starts of the game.</summary>
    public void Disable()
    {
        _runner?.Stop();
        GameFeatures.UnlockAll(this);
        Model.Disabled.Value = true;
    }

    /// <summary>Lets the lessons of levels come once more. Those of events do not.</summary>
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
        var levelOrder = 1;
        var eventOrder = FirstEventOrder;
        var lessons = new List<TutorialRegistration>();
        var classes = DynamicTypesManager.GetCachedDerivedTypes<TutorialScenario>();
        foreach (var type in classes.OrderBy(static type => type.Name, StringComparer.Ordinal))
            if (type.GetCustomAttributes(inherit: false).OfType<ITutorialDescriptor>().FirstOrDefault() is { } descriptor)
                lessons.Add(new(type, descriptor, descriptor is TutorialAttribute ? eventOrder++ : levelOrder++));
        return lessons;
    }
}
