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
/// A lesson. It says what happens in menus and windows (<see cref="StateProcessor"/>), in the level (<see cref="SessionProcessor"/>), or both. A
/// lesson never holds the player: whenever it ends, be it over, cut off or failed, all that it has locked, paused or lit is free again.
/// </summary>
public abstract class TutorialScenario : ITutorialScenario, DynamicTypesManager.IInheritanceCacheable
{
    /// <summary>Ends with the lesson.</summary>
    protected readonly CompositeDisposable Disposables = [];

    /// <summary>Ends when the player goes to another state.</summary>
    protected readonly CompositeDisposable PageDisposables = [];

    BooleanDisposable _pageHold = Released(), _stateLock = Released();
    CancellationDisposable? _level;
    CancellationTokenSource? _life;
    int _bodies;

    public Action? OnComplete { get; set; }

    public Action? OnFail { get; set; }

    public TutorialRegistration Descriptor { get; private set; } = null!;

    public TutorialContext Context { get; private set; } = null!;

    /// <summary>All that a lesson can do.</summary>
    public TutorialActions Actions { get; private set; } = null!;

    /// <summary>False while it only waits for the player to go somewhere else.</summary>
    public bool IsTeaching => _bodies > 0;

    /// <summary>Cancelled before the lesson begins and when it ends.</summary>
    public CancellationToken Token => _life?.Token ?? new CancellationToken(canceled: true);

    /// <summary>Another state lies over the level that it teaches in, or is coming. The lesson asks for nothing until the player is back.</summary>
    internal bool IsInterrupted => _level is { IsDisposed: false } && (States.IsBusy || States.Current is not LevelState);

    /// <summary>Changes to dialogs do not count as changes of the state.</summary>
    internal bool AreStatesLocked => !_stateLock.IsDisposed;

    internal StatesManager States => Context.States;

    protected GameFeatures GameFeatures => Context.GameFeatures;

    protected GameEvents GameplayEvents => Context.GameplayEvents;

    protected ProgressModel ProgressModel => Context.Progress;

    protected TutorialModel TutorialModel => Context.Model;

    protected InputManager Input => Context.Input;

    protected DatabasesContext Databases => Context.Databases;

    /// <summary>What the game leaves off while the lesson goes on.</summary>
    protected virtual GameFeature[] LockedFeatures => [];

    /// <summary>Runs for the state in which the lesson begins, and anew for every state that the player comes to. It looks where he is, and does what belongs there.</summary>
    protected virtual TutorialStepProcessor? StateProcessor => null;

    /// <summary>Runs once in each level that is played, also behind a pause, until it is won or lost.</summary>
    protected virtual TutorialStepProcessor? SessionProcessor => null;

    public TutorialScenario Init(TutorialContext context, TutorialRegistration registration)
    {
        (Context, Descriptor) = (context, registration);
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

    /// <summary>The player has had it all, and it does not come again.</summary>
    protected void Complete() => OnComplete?.Invoke();

    /// <summary>How far the lesson is, also after the game was closed.</summary>
    protected int CurrentStep => TutorialModel.Current.Value is { Id: var id, Number: var step } && id == Descriptor.Descriptor.Id ? step : 0;

    protected void AdvanceStep() => TutorialModel.Current.Value = TutorialModel.Current.Value.Next();

    /// <summary>Until it is disposed, the page goes on whatever state comes. Only the latest hold counts.</summary>
    protected internal BooleanDisposable HoldPage() => _pageHold = new();

    /// <summary>Until it is disposed, the page goes on while dialogs come and go. Only the latest lock counts.</summary>
    protected BooleanDisposable LockStates() => _stateLock = new();

    protected bool TryGetLevelResult([NotNullWhen(true)] out LevelResultState.LevelResult? result) => (result = (States.Current as LevelResultState)?.Data) != null;

    /// <summary>A line of the dialogue that has the name of the lesson.</summary>
    protected DialogPhraseKey Phrase(int number) => new(Descriptor.Descriptor.Id, number);

    protected void RunStateProcessor(TutorialStepProcessor page) => FollowAsync(token => RunPagesAsync(page, token), Token).Forget();

    protected void RunSessionProcessor(TutorialStepProcessor session) => FollowAsync(token => RunSessionsAsync(session, token), Token).Forget();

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
            using var level = _level = RunBody(session, token);
            using var outcome = GameplayEvents.OnPreLevelCompleted.Subscribe(_ => EndWithLevel(level));
            for (var isCovered = false; States.HaveStateOnStack<LevelState>(); await Wait.NextFrame(token))
            {
                Actions.RefreshInputLock();
                var wasCovered = isCovered;
                isCovered = !States.IsBusy && States.Current is not LevelState;
                // A pause or a result lies over the level, and the player has to get on there. A page has cleared the screen for itself.
                if (isCovered && !wasCovered && (StateProcessor == null || AreStatesLocked || !_pageHold.IsDisposed))
                    MakeWay();
            }
        }
    }

    /// <summary>What it still has to say would lie over the result. Without pages nothing is left of it, and a second chance needs all that it keeps away.</summary>
    void EndWithLevel(CancellationDisposable level)
    {
        level.Dispose();
        LetGo();
        if (StateProcessor == null)
            OnFail?.Invoke();
    }

    /// <summary>Disposing the result ends it.</summary>
    CancellationDisposable RunBody(TutorialStepProcessor body, CancellationToken token)
    {
        var source = CancellationTokenSource.CreateLinkedTokenSource(token);
        CountAsync(FollowAsync(body, source.Token)).Forget();
        return new(source);
    }

    async Task CountAsync(Task body)
    {
        _bodies++;
        await body;
        _bodies--;
    }

    /// <summary>A lesson that fails ends; nobody is left alone with half of it.</summary>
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
                Log.Warning($"\"{Descriptor.Descriptor.Id}\" ends: {error.Message}");
            else
                Log.Exception(error);
            if (!token.IsCancellationRequested)
                OnFail?.Invoke();
        }
    }

    /// <summary>For a state over the level. Equipment that the player may not use yet stays refused, for he comes back to it.</summary>
    void MakeWay()
    {
        Actions.MakeWay();
        ClearLights();
        InputLockFilter.ClearAllowed();
    }

    void LetGo()
    {
        Actions.LetGo();
        ClearScreen();
    }

    /// <summary>Nothing is lit, pointed at or refused any more.</summary>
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
