using System.Linq;
using System.Threading;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>
/// Leads from one state of the game to the next: lets the windows of the old one close, switches its object off and the
/// new one on, and shows the new windows. It remembers the way back, and starts the whole game anew.
/// </summary>
public sealed class StatesManager : Behaviour, IContentCheck
{
    [Authored] BaseState? _startState, _mainMenuState;
    readonly Dictionary<Type, BaseState> _states = [];
    readonly List<BaseState> _stack = [];   // the top is the last
    readonly Queue<(CoreEventArgs.StateSwitchArgs Args, Action<BaseState>? Callback)> _completed = [];   // and not announced yet
    bool _isAnnouncing;
    int _lastSwitch, _lastRestart;

    static StatesManager() => GameLoop.OnReset(static () => GameStarted = false);

    /// <summary>The start state has been reached once in this run.</summary>
    public static bool GameStarted { get; private set; }

    /// <summary>The game has started, nothing loads, and nothing covers the state in which it stands.</summary>
    public static bool IsSettled => GameStarted && !CoreHub.States.IsBusy && !CoreHub.LoadingScreen.IsActive && CoreHub.ShutterController.Phase <= 0;

    public static bool IsSettledIn<T>() where T : BaseState => IsSettled && CoreHub.States.Current is T;

    public event Action? StackChanged;

    /// <summary>The new state is the current one, though not yet switched on.</summary>
    public event Action<BaseState>? StateChanged;

    /// <summary>None before the first switch.</summary>
    public BaseState? Current { get; private set; }

    public DelayersManager Delayers { get; private set; } = null!;

    public SwitchSequence MainScheduler { get; private set; } = null!;

    public IReadOnlyCollection<BaseState> States => _states.Values;

    public int StackSize => _stack.Count;

    /// <summary>Something of the last change is still going on.</summary>
    public bool IsBusy => Delayers.InProgress || MainScheduler.HasJobs || IsSwitching;

    /// <summary>Does not say whether there is anything to go back to.</summary>
    public bool CanGoBack => !IsBusy;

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

    /// <summary>Back to the start state, as if the game had just been opened. Nobody waits for it.</summary>
    public void RestartGame() => RestartAsync().Forget();

    /// <param name="addToStack">The player can come back to it.</param>
    /// <param name="callback">Not called when the request is dropped: while delayers run, or for the current state.</param>
    public void Switch(BaseState state, bool addToStack = false, Action<BaseState>? callback = null)
    {
        if (Delayers.InProgress)
            return;
        // On the way to another state, the current one is one to come back to.
        if (state == Current && !IsSwitching)
            return;
        // While the windows of the current state still open it goes on building itself, for the player may stay there after all.
        if (state != Current && !IsSwitching)
            MainScheduler.Clear(all: false);
        Delayers.Process(deferred: IsSwitching, () =>
        {
            if (addToStack)
                Push(state);
            // A state that came while this request waited has begun to build itself.
            if (state != Current)
                MainScheduler.Clear(all: false);
            BeginSwitch(state, callback);
        });
    }

    public void Switch<T>(bool addToStack = false, Action<T>? callback = null) where T : BaseState
    {
        if (Get<T>() is { } state)
            Switch(state, addToStack, callback == null ? null : s => callback((T)s));
        else
            CoreHub.Log(AlertLevel.Error, "System", $"There is no state {typeof(T).Name} to switch to.", this);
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

    /// <summary>Nothing when there is no state of exactly this class.</summary>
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

    /// <param name="ignoreTop">Only asks for those below the top.</param>
    public bool HaveStateOnStack<T>(bool ignoreTop = false) where T : BaseState
    {
        var index = _stack.FindIndex(static s => s.GetType() == typeof(T));
        return index >= 0 && (!ignoreTop || index < _stack.Count - 1);
    }

    /// <summary>Those above it go with it.</summary>
    public void RemoveStateFromStack<T>() where T : BaseState
    {
        if (Get<T>() is { } state && Remove(state))
            TellStackChanged();
    }

    /// <summary>Those above a removed one go with it, even if they are among the given ones.</summary>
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

    /// <summary>A state without an object could never be entered.</summary>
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

    void BeginSwitch(BaseState state, Action<BaseState>? callback)
    {
        if (state == Current)
            return;
        IsSwitching = true;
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
            return;   // the game restarted meanwhile
        var args = new CoreEventArgs.StateSwitchArgs(Current, state);
        CoreHub.Events.OnGameStateBeginSwitch.Invoke(args);
        if (number != _lastSwitch)
            return;   // whoever was told has restarted the game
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
    }

    /// <summary>Whoever hears of a change may cause the next one, which is then announced after it.</summary>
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
        (IsSwitching, _lastSwitch) = (false, _lastSwitch + 1);   // a switch that was under way leads nowhere any more
        BeginSwitch(start, static _ => GameStarted = true);
        await ((IStartState)start).StartGameAsync();
        if (number != _lastRestart)
            return;   // the game began anew before it was there
        CoreHub.Models.AfterGameRestart();
        contexts.ReinitializeAfterGameRestart();
    }

    void TellStackChanged()
    {
        StackChanged.CallEach();
        if (DebugPanel.IsActive)
            ShowStack();
    }

    /// <summary>For developers: the way back, from its end.</summary>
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
