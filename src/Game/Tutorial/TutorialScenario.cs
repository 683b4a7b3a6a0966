using System.Diagnostics.CodeAnalysis;
using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Ui;
using Game.World;
using SVCore;
using Varnholt.Tools;

namespace Game.Tutorial;

/// <summary>
/// The base of all lessons. A lesson teaches in the menu and its windows (<see cref="StateProcessor"/>), in a level
/// (<see cref="SessionProcessor"/>), or in both. However it ends, whether taught, cut off or failed, it unlocks what it had locked, and the
/// game goes on.
/// </summary>
public abstract class TutorialScenario : ITutorialScenario, DynamicTypesManager.IInheritanceCacheable
{
    /// <summary>Disposed when the lesson ends.</summary>
    protected readonly CompositeDisposable Disposables = [];

    /// <summary>Disposed when the player goes to another state.</summary>
    protected readonly CompositeDisposable PageDisposables = [];

    BooleanDisposable _pageHold = Released(), _stateLock = Released();
    CancellationDisposable? _level;   // the body that runs in the level
    CancellationTokenSource? _life;
    int _runningBodies;

    public Action? OnComplete { get; set; }

    public Action? OnFail { get; set; }

    public TutorialRegistration Descriptor { get; private set; } = null!;

    public TutorialContext Context { get; private set; } = null!;

    /// <summary>All that a lesson can do with the game and the player.</summary>
    public TutorialActions Actions { get; private set; } = null!;

    /// <summary>False while the lesson only waits for the player to go somewhere else.</summary>
    public bool IsTeaching => _runningBodies > 0;

    /// <summary>Ends all that the lesson waits for. Already cancelled before the lesson begins.</summary>
    public CancellationToken Token => _life?.Token ?? new CancellationToken(canceled: true);

    /// <summary>
    /// True while another state lies over the lesson's level, or is coming. The lesson asks for nothing until the player is back.
    /// </summary>
    internal bool IsInterrupted => _level is { IsDisposed: false } && (States.IsBusy || States.Current is not LevelState);

    /// <summary>True for a lesson that goes on while dialogs come and go.</summary>
    internal bool AreStatesLocked => !_stateLock.IsDisposed;

    internal StatesManager States => Context.States;

    protected GameFeatures GameFeatures => Context.GameFeatures;

    protected GameEvents GameplayEvents => Context.GameplayEvents;

    protected ProgressModel ProgressModel => Context.Progress;

    protected TutorialModel TutorialModel => Context.Model;

    protected InputManager Input => Context.Input;

    protected DatabasesContext Databases => Context.Databases;

    /// <summary>How far the lesson is, also after the game was closed.</summary>
    protected int CurrentStep => TutorialModel.Current.Value.Id == Id ? TutorialModel.Current.Value.Number : 0;

    /// <summary>What the game leaves off while the lesson goes on.</summary>
    protected virtual GameFeature[] LockedFeatures => [];

    /// <summary>
    /// The part of the lesson for menus and windows. It runs for the state in which the lesson begins, and anew for every state that the
    /// player comes to: it looks where he is, and does what belongs there.
    /// </summary>
    protected virtual TutorialStepProcessor? StateProcessor => null;

    /// <summary>The part of the lesson for levels. It runs once in each, also behind a pause, until the level is won or lost.</summary>
    protected virtual TutorialStepProcessor? SessionProcessor => null;

    string Id => Descriptor.Descriptor.Id;

    public TutorialScenario Init(TutorialContext context, TutorialRegistration registration)
    {
        Context = context;
        Descriptor = registration;
        Actions = new(this);
        return this;
    }

    public virtual void Start()
    {
        _life = new();
        GameFeatures.Lock(this, LockedFeatures);
        if (StateProcessor is { } page)
            RunStateProcessor(page);
        if (SessionProcessor is { } session)
            RunSessionProcessor(session);
    }

    public virtual void Dispose()
    {
        var life = _life;
        _life = null;
        life?.Cancel();   // here all bodies run through their last steps
        life?.Dispose();
        PageDisposables.Dispose();
        Disposables.Dispose();
        Actions.Dispose();
        ClearScreen();
        CoreHub.TimeTools.PauseModel(false);
        GameFeatures.UnlockAll(this);
    }

    /// <summary>Ends the lesson for good: the player has had it all.</summary>
    protected void Complete() => OnComplete?.Invoke();

    protected void AdvanceStep() => TutorialModel.Current.Value = TutorialModel.Current.Value.Next();

    /// <summary>
    /// Lets what runs for the present state go on whatever state comes, until the result is disposed. Only the latest hold counts.
    /// </summary>
    protected internal BooleanDisposable HoldPage() => _pageHold = new();

    /// <summary>
    /// Lets what runs for the present state go on while dialogs come and go, until the result is disposed. Only the latest lock counts.
    /// </summary>
    protected BooleanDisposable LockStates() => _stateLock = new();

    protected bool TryGetLevelResult([NotNullWhen(true)] out LevelResultState.LevelResult? result)
    {
        result = (States.Current as LevelResultState)?.Data;
        return result != null;
    }

    /// <summary>A line of the dialogue that has the id of the lesson.</summary>
    protected DialogPhraseKey Phrase(int number) => new(Id, number);

    protected void RunStateProcessor(TutorialStepProcessor page) => FollowAsync(token => RunPagesAsync(page, token), Token).Forget();

    protected void RunSessionProcessor(TutorialStepProcessor session) =>
        FollowAsync(token => RunSessionsAsync(session, token), Token).Forget();

    async Task RunPagesAsync(TutorialStepProcessor page, CancellationToken token)
    {
        await Wait.While(() => States.IsBusy, token);
        while (true)
        {
            using (RunBody(page, token))
            {
                do
                    await Actions.WaitForStateChangeAsync(token);
                while (!_pageHold.IsDisposed);
            }
            PageDisposables.Clear();
            ClearScreen();
        }
    }

    async Task RunSessionsAsync(TutorialStepProcessor session, CancellationToken token)
    {
        while (true)
        {
            await Actions.WaitForStateAsync<LevelState>(token);
            await Actions.WaitForEquipmentUpgradeAsync(token);
            using var level = RunBody(session, token);
            _level = level;
            using var outcome = GameplayEvents.OnPreLevelCompleted.Subscribe(_ => EndWithLevel(level));
            await MakeWayForOthersAsync(token);
        }
    }

    /// <summary>Lets the player get on in a pause or a result that lies over the level, until he leaves the level.</summary>
    async Task MakeWayForOthersAsync(CancellationToken token)
    {
        for (var isCovered = false; States.HaveStateOnStack<LevelState>(); await Wait.NextFrame(token))
        {
            Actions.RefreshInputLock();
            var wasCovered = isCovered;
            isCovered = !States.IsBusy && States.Current is not LevelState;
            if (isCovered && !wasCovered && !HasPageEnded())
                MakeWay();
        }
    }

    /// <summary>True when what ran for the last state has ended with it, and has cleared the screen already.</summary>
    bool HasPageEnded() => StateProcessor != null && !AreStatesLocked && _pageHold.IsDisposed;

    /// <summary>
    /// Ends the part of the lesson for the level, which would lie over the result. A lesson that has no other part ends altogether, for a
    /// second chance needs all that it keeps away.
    /// </summary>
    void EndWithLevel(CancellationDisposable level)
    {
        level.Dispose();
        LetGo();
        if (StateProcessor == null)
            OnFail?.Invoke();
    }

    /// <summary>Begins a part of the lesson, which ends at the latest when the result is disposed.</summary>
    CancellationDisposable RunBody(TutorialStepProcessor body, CancellationToken token)
    {
        var source = CancellationTokenSource.CreateLinkedTokenSource(token);
        CountAsync(FollowAsync(body, source.Token)).Forget();
        return new(source);
    }

    async Task CountAsync(Task body)
    {
        _runningBodies++;
        await body;
        _runningBodies--;
    }

    /// <summary>Ends the lesson when a part of it fails, so that nobody is left alone with the rest.</summary>
    async Task FollowAsync(TutorialStepProcessor body, CancellationToken token)
    {
        try
        {
            await body(token);
        }
        catch (OperationCanceledException) when (token.IsCancellationRequested)
        {
        }
        catch (Exception error)
        {
            if (error is LessonLostException)
                Log.Warning($"\"{Id}\" ends: {error.Message}");
            else
                Log.Exception(error);
            if (!token.IsCancellationRequested)
                OnFail?.Invoke();
        }
    }

    /// <summary>
    /// Clears the screen for a state over the level. Equipment that the player may not use yet stays refused, for he comes back to it.
    /// </summary>
    void MakeWay()
    {
        Actions.MakeWay();
        ClearLights();
        InputLockFilter.ClearAllowed();
    }

    /// <summary>Gives back all that stands in the player's way, though the lesson may go on.</summary>
    void LetGo()
    {
        Actions.LetGo();
        ClearScreen();
    }

    /// <summary>Leaves nothing lit, pointed at or refused.</summary>
    void ClearScreen()
    {
        ClearLights();
        InputLockFilter.Reset();
    }

    void ClearLights()
    {
        Input.Enable(this);
        TutorialFinger.Instance?.SetTarget(null);
        Highlighter.UnhighlightAll(immediately: true);
    }

    static BooleanDisposable Released()
    {
        var released = new BooleanDisposable();
        released.Dispose();
        return released;
    }
}
