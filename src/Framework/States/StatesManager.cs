using System.Linq;
using System.Threading;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>
/// Leads from one state of the game to the next: lets the windows of the old state close, switches its object off and that of the new state
/// on, and shows the new windows. It also remembers the way back, and restarts the whole game.
/// </summary>
public sealed class StatesManager : Behaviour, IContentCheck
{
    [Authored] BaseState? _startState, _mainMenuState;
    readonly Dictionary<Type, BaseState> _states = [];
    readonly List<BaseState> _stack = [];   // the top is the last
    // Changes of the state that are completed, but not announced yet.
    readonly Queue<(CoreEventArgs.StateSwitchArgs Args, Action<BaseState>? Callback)> _completed = [];
    readonly LifetimeToken _untilRestart = new();
    bool _isAnnouncing, _isChangeUnasked;
    int _lastSwitch, _lastRestart;

    static StatesManager() => GameLoop.OnReset(static () => GameStarted = false);

    /// <summary>True when the game has reached its start state.</summary>
    public static bool GameStarted { get; private set; }

    /// <summary>True when the game has started, nothing loads, and nothing covers the current state.</summary>
    public static bool IsSettled =>
        GameStarted && !CoreHub.States.IsBusy && !CoreHub.LoadingScreen.IsActive && CoreHub.ShutterController.Phase <= 0;

    public static bool IsSettledIn<T>() where T : BaseState => IsSettled && CoreHub.States.Current is T;

    public event Action? StackChanged;

    /// <summary>Tells the new state when it has become the current one, but is not switched on yet.</summary>
    public event Action<BaseState>? StateChanged;

    /// <summary>The current state; null before the first switch.</summary>
    public BaseState? Current { get; private set; }

    public DelayersManager Delayers { get; private set; } = null!;

    public SwitchSequence MainScheduler { get; private set; } = null!;

    public IReadOnlyCollection<BaseState> States => _states.Values;

    public int StackSize => _stack.Count;

    /// <summary>True while the last change of the state is not completed yet.</summary>
    public bool IsBusy => Delayers.InProgress || MainScheduler.HasJobs || IsSwitching;

    /// <summary>True when the current state, or the one that is on its way, has come without the player.</summary>
    public bool IsUnasked { get; private set; }

    /// <summary>The state to which the way back leads; null when there is none.</summary>
    public BaseState? Former => _stack.Count < 2 ? null : _stack[^1] == Current ? _stack[^2] : _stack[^1];

    /// <summary>True while the player may go back, if there is a state to go back to.</summary>
    public bool CanGoBack => !IsBusy;

    /// <summary>A token for tasks that outlive single states and windows. It is cancelled when the game restarts.</summary>
    public CancellationToken UntilRestart => _untilRestart.Token;

    bool IsSwitching { get; set; }

    /// <summary>Finds the states below this object and begins the game.</summary>
    public void LaunchGame()
    {
        MainScheduler = new SwitchSequence();
        Delayers = SceneObject.GetOrAdd<DelayersManager>();
        IsSwitching = false;
        foreach (var state in GetAllInChildren<BaseState>(includeInactive: true))
            if (_states.TryAdd(state.GetType(), state))
                state.SceneObject.SetActive(false);
        RestartGame();
    }

    /// <summary>Goes back to the start state, as if the game had just been opened.</summary>
    public void RestartGame() => RestartAsync().Forget();

    /// <param name="addToStack">Lets the player come back to this state.</param>
    /// <param name="callback">Called when the state has changed. Requests while delayers run, or for the current state, are
    /// dropped.</param>
    public void Switch(BaseState state, bool addToStack = false, Action<BaseState>? callback = null)
    {
        if (Delayers.InProgress)
            return;
        var isUnasked = _isChangeUnasked;
        // While another state is on its way, the current one can be asked for like any other.
        if (state == Current && !IsSwitching)
            return;
        // While the current state is still opening its windows, it goes on building itself, because the player may stay there.
        if (state != Current && !IsSwitching)
            MainScheduler.Clear(all: false);
        Delayers.Process(deferred: IsSwitching, () =>
        {
            if (addToStack)
                Push(state);
            // If another state has come while this request waited, it has begun to build itself and must stop that.
            if (state != Current)
                MainScheduler.Clear(all: false);
            BeginSwitch(state, callback, isUnasked);
        });
    }

    public void Switch<T>(bool addToStack = false, Action<T>? callback = null) where T : BaseState
    {
        if (Get<T>() is { } state)
            Switch(state, addToStack, callback == null ? null : s => callback((T)s));
        else
            CoreHub.Log(AlertLevel.Error, "System", $"There is no state {typeof(T).Name} to switch to.", this);
    }

    /// <summary>Goes to a state from which the player can come back.</summary>
    public void Open<T>() where T : BaseState => Switch<T>(addToStack: true);

    /// <param name="data">What the state is built from, such as the question to ask.</param>
    /// <inheritdoc cref="Open{T}()"/>
    public void Open<T>(IRestorableStateData data) where T : BaseRestorableState
    {
        SetStateData<T>(data);
        Open<T>();
    }

    /// <summary>Changes the state without the player. The windows that open then hear nobody until he has seen them.</summary>
    public void SwitchUnasked(Action change)
    {
        _isChangeUnasked = true;
        try
        {
            change();
        }
        finally
        {
            _isChangeUnasked = false;
        }
    }

    public void SwitchToMainMenu(bool addToStack = false, Action<BaseState>? callback = null)
    {
        if (_mainMenuState != null)
            Switch(_mainMenuState, addToStack, callback);
    }

    public void GoBack(Action? callback = null)
    {
        if (!CanGoBack || _stack.Count < 2)
            return;
        Delayers.Process(deferred: false, () =>
        {
            if (_stack.Count > 0 && _stack[^1] == Current)
                Pop();
            MainScheduler.Clear(all: false);
            if (_stack.Count > 0)
                BeginSwitch(_stack[^1], callback == null ? null : _ => callback());
        });
    }

    /// <summary>The state of exactly this class; null when there is none.</summary>
    public BaseState? Get(Type type) => _states.GetValueOrDefault(type);

    /// <inheritdoc cref="Get(Type)"/>
    public new T Get<T>() where T : BaseState => (Get(typeof(T)) as T)!;

    public bool IsStateIsMainMenu(BaseState state) => state == _mainMenuState;

    public void ClearStack()
    {
        if (_stack.Count == 0)
            return;
        _stack.Clear();
        TellStackChanged();
    }

    /// <param name="ignoreTop">Only looks at the states below the top.</param>
    public bool HaveStateOnStack<T>(bool ignoreTop = false) where T : BaseState
    {
        var index = _stack.FindIndex(static s => s.GetType() == typeof(T));
        return index >= 0 && (!ignoreTop || index < _stack.Count - 1);
    }

    /// <summary>Removes a state and all states above it.</summary>
    public void RemoveStateFromStack<T>() where T : BaseState
    {
        if (Get<T>() is { } state && Remove(state))
            TellStackChanged();
    }

    /// <summary>Removes all states of other types. States above a removed one go too, even if they are of the given types.</summary>
    public void RemoveAllStatesFromStackExcept(params ReadOnlySpan<Type> types)
    {
        var hasChanged = false;
        foreach (var state in _stack.ToArray())
            if (!types.Contains(state.GetType()))
                hasChanged |= Remove(state);
        if (hasChanged)
            TellStackChanged();
    }

    public void SetStateData<T>(IRestorableStateData? data) where T : BaseRestorableState => Get<T>()?.SetData(data);

    public bool IsCurrentAndIdle<T>() where T : BaseState => !IsBusy && Current is T;

    public bool IsNotCurrentAndIdle<T>() where T : BaseState => !IsBusy && Current is not T;

    public Task WaitForState<T>(CancellationToken token = default) where T : BaseState => Wait.Until(IsCurrentAndIdle<T>, token);

    public Task WaitWhileState<T>(CancellationToken token = default) where T : BaseState => Wait.Until(IsNotCurrentAndIdle<T>, token);

    /// <summary>Reports states that could never be entered, because they have no object.</summary>
    public void CheckContent(Action<string> report)
    {
        var states = GetAllInChildren<BaseState>(includeInactive: true);
        foreach (var type in ContentTypes.All(typeof(BaseState)))
            if (!states.Exists(state => state.GetType() == type))
                report($"below it there is no object with a {type.Name}");
    }

    protected override void OnWake() => App.Quitting += StopJobs;

    protected override void OnDestroy() => App.Quitting -= StopJobs;

    void StopJobs() => MainScheduler?.Stop();

    void BeginSwitch(BaseState state, Action<BaseState>? callback, bool isUnasked = false)
    {
        if (state == Current)
            return;
        IsSwitching = true;
        IsUnasked = isUnasked;
        var number = ++_lastSwitch;
        var contexts = CoreHub.ContextManager;
        if (Current != null && state.StateType != StateType.Common)
            contexts.ClearPreload();
        state.InternalPreload();
        if (Current == null)
        {
            FinishSwitch(state, number, callback);
            return;
        }
        if (number != _lastSwitch)
            return;
        contexts.FlagContextsIfNotPreloaded();
        contexts.Flush(() => FinishSwitch(state, number, callback));
    }

    void FinishSwitch(BaseState state, int number, Action<BaseState>? callback)
    {
        if (number != _lastSwitch)
            return;   // the game has restarted meanwhile
        var args = new CoreEventArgs.StateSwitchArgs(Current, state);
        CoreHub.Events.OnGameStateBeginSwitch.Invoke(args);
        if (number != _lastSwitch)
            return;   // a listener has restarted the game
        Current?.InternalDeactivate();
        if (number != _lastSwitch)
            return;
        Current = state;
        StateChanged.CallEach(state);
        if (Current != state)
            return;
        CoreHub.ContextManager.RefreshLoaded();
        state.InternalActivate();
        CoreHub.ContextManager.Flush(() => EndSwitch(args, number, callback));
    }

    void EndSwitch(CoreEventArgs.StateSwitchArgs args, int number, Action<BaseState>? callback)
    {
        if (number != _lastSwitch)
            return;
        IsSwitching = false;
        _completed.Enqueue((args, callback));
        Delayers.CallDelayedProcess();
        Announce();
        OpenForgottenBlinds();
    }

    /// <summary>
    /// Opens the blinds that a restorable state has closed and not opened again, because it was left before it was ready. Other restorable
    /// states do so themselves, and the start has its own time for it.
    /// </summary>
    void OpenForgottenBlinds()
    {
        if (IsSwitching || Delayers.InProgress || Current is BaseRestorableState or IStartState)
            return;
        if (CoreHub.ShutterController.Phase > 0)
            MainScheduler.AddJob(static () => CoreHub.ShutterController.Open(deactivatePersistent: false));
    }

    /// <summary>Tells all completed changes. A listener may cause another change, which is then told after this one.</summary>
    void Announce()
    {
        while (!_isAnnouncing && _completed.TryDequeue(out var change))
        {
            _isAnnouncing = true;
            CoreHub.Events.OnGameStateSwitched.Invoke(change.Args);
            _isAnnouncing = false;
            change.Callback.TryCatchCall(change.Args.NewState);
        }
    }

    async Task RestartAsync()
    {
        var number = ++_lastRestart;
        _untilRestart.Renew();
        MainScheduler.Clear(all: false);
        MainScheduler.AddJob(() => CoreHub.ShutterController.Open(deactivatePersistent: true));
        CoreHub.Core.GameScheduler.Restart();
        CoreHub.Time.Clear();
        Delayers.Reset();
        var contexts = CoreHub.ContextManager;
        contexts.ClearPreload();
        contexts.DeinitializeBeforeGameRestart();
        CoreHub.Models.BeforeGameRestart();
        ClearStack();
        foreach (var state in _states.Values.OfType<BaseRestorableState>())
            state.ForceDestroyData(force: true);
        var start = _startState ?? throw new InvalidOperationException("The states manager names no start state.");
        Push(start);
        IsSwitching = false;
        _lastSwitch++;   // ends a switch that was under way
        BeginSwitch(start, static _ => GameStarted = true);
        await ((IStartState)start).StartGameAsync();
        if (number != _lastRestart)
            return;   // the game has restarted again before it was ready
        CoreHub.Models.AfterGameRestart();
        contexts.ReinitializeAfterGameRestart();
    }

    void TellStackChanged()
    {
        StackChanged.CallEach();
        if (DebugPanel.IsActive)
            ShowStack();
    }

    /// <summary>Shows developers the way back.</summary>
    void ShowStack()
    {
        const string category = "STATES";
        DebugPanel.RemoveMessages(category);
        foreach (var state in _stack)
            DebugPanel.Log($"{state.Name} ({state.StateType})", category, "").Width = 680;
    }

    void Push(BaseState state)
    {
        Remove(state);
        _stack.Add(state);
        TellStackChanged();
    }

    void Pop()
    {
        _stack.RemoveAt(_stack.Count - 1);
        TellStackChanged();
    }

    bool Remove(BaseState state)
    {
        var index = _stack.IndexOf(state);
        if (index < 0)
            return false;
        _stack.RemoveRange(index, _stack.Count - index);
        return true;
    }
}

public static class StateChecks
{
    public static bool IsMainMenu(BaseState? state) => state != null && CoreHub.States.IsStateIsMainMenu(state);
}
