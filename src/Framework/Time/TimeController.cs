using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>
/// Tells the frames to code that is no component, and calls actions on the main thread for code that runs on others. It also calls actions
/// after a delay, and runs routines for callers that have no object of their own.
/// </summary>
[UpdateOrder(-300)]
public sealed class TimeController : BehaviourSingleton<TimeController>, IKeepAliveBehaviourSingleton
{
    const string DebugTimeKey = "svcore.debug_time";

    readonly List<IActionHolder> _callbacks = [];
    readonly List<IActionHolder> _syncCallbacks = [];   // posted by other threads; lock it
    readonly List<IEnumerator> _routinesToStart = [];
    readonly List<IEnumerator> _routinesToStop = [];
    readonly List<(IEnumerator Steps, Routine Running)> _routines = [];
    double _perSecondUpdateTime;
    float _interpolationPhase;
    long _lastFrame = -1;

    /// <summary>Tells that the window was minimised (true) or came back (false).</summary>
    public event Action<bool>? OnApplicationPauseEvent;

    public event Action<bool>? OnApplicationFocusEvent;

    public event Action? OnApplicationQuitEvent;

    public event Action? OnFixedUpdateEvent;

    public event Action? OnUpdateEvent;

    public event Action? OnLateUpdateEvent;

    /// <summary>Raised about once a second, also while the game is paused, for things that need not be updated in every frame.</summary>
    public event Action? OnPerSecondUpdateEvent;

    /// <summary>Calls something about once a second until the result is disposed, also while the game is paused.</summary>
    public IDisposable EachSecond(Action action)
    {
        OnPerSecondUpdateEvent += action;
        return Disposable.Create(() => OnPerSecondUpdateEvent -= action);
    }

    public bool IsApplicationQuitting { get; private set; }

    /// <summary>
    /// How far the frame lies past the last fixed step, in parts of a step. The answer is the same during the whole frame.
    /// </summary>
    public float InterpolationPhase
    {
        get
        {
            if (Time.InFixedStep)
                return 1;
            if (_lastFrame != Time.FrameCount)
            {
                _lastFrame = Time.FrameCount;
                _interpolationPhase = Time.InterpolationPhase;
            }
            return _interpolationPhase;
        }
    }

    /// <summary>True shows developers the game's own time on the screen.</summary>
    public bool IsDebugTimeVisible
    {
        get => Preferences.GetInt(DebugTimeKey) == 1;
        set => Preferences.Set(DebugTimeKey, value ? 1 : 0);
    }

    /// <param name="delay">Seconds until the callback is called.</param>
    /// <param name="realtime">Counts the seconds also while the game is paused.</param>
    /// <returns>The handle for <see cref="RemoveCallback"/>; null without a callback.</returns>
    [return: NotNullIfNotNull(nameof(callback))]
    public IActionHolder? AddCallback(float delay, Action? callback, bool realtime = false)
    {
        if (callback == null)
            return null;
        var holder = new ActionHolder(BaseActionHolder.Now(realtime) + delay, realtime, callback);
        _callbacks.Add(holder);
        return holder;
    }

    public void RemoveCallback(IActionHolder? holder)
    {
        if (holder != null)
            _callbacks.Remove(holder);
    }

    /// <summary>Calls an action on the main thread: at once when this is the main thread, else in its next update.</summary>
    public void CallFromMainThread(Action? action)
    {
        if (MainThread.IsCurrent)
            action?.Invoke();
        else
            Post(new ActionHolder(0, true, action));
    }

    /// <inheritdoc cref="CallFromMainThread(Action?)"/>
    public void CallFromMainThread<T>(Action<T>? action, T param)
    {
        if (MainThread.IsCurrent)
            action?.Invoke(param);
        else
            Post(new ActionHolderWParam<T>(0, true, action, param));
    }

    /// <summary>Starts some work, and then calls exactly one of the two callbacks.</summary>
    /// <param name="actionWithCallback">Starts the work, and calls its argument when the work is done.</param>
    /// <param name="timeout">Seconds of the real clock.</param>
    public void CallWithTimeout(Action<Action> actionWithCallback, float timeout, Action? onDoneCallback, Action? timeoutCallback)
    {
        var isFulfilled = false;
        var isTimedOut = false;
        AddCallback(timeout, () =>
        {
            isTimedOut = true;
            if (!isFulfilled)
                timeoutCallback?.Invoke();
        }, realtime: true);
        actionWithCallback(() =>
        {
            if (isFulfilled)
                return;
            isFulfilled = true;
            if (!isTimedOut)
                onDoneCallback?.Invoke();
        });
    }

    /// <summary>
    /// Runs a job on another thread, and brings its result to the main thread. A job that fails is logged and has no result.
    /// </summary>
    public void RunInThreadPool<T>(Func<T>? job, Action<T>? callback)
    {
        if (job == null)
            return;
        var isQueued = ThreadPool.QueueUserWorkItem(_ =>
        {
            try
            {
                CallFromMainThread(callback, job());
            }
            catch (Exception error)
            {
                Prod.LogException(error);
            }
        });
        if (!isQueued)
            Prod.LogError("Could not queue thread pool job", this);
    }

    /// <summary>Starts a routine with the next update.</summary>
    [return: NotNullIfNotNull(nameof(routine))]
    public IEnumerator? RunRoutine(IEnumerator? routine)
    {
        if (routine != null)
            _routinesToStart.Add(routine);
        return routine;
    }

    public void RemoveRoutine(IEnumerator? routine)
    {
        if (routine != null)
            _routinesToStop.Add(routine);
    }

    /// <summary>Makes a routine that calls the action when this frame is over. The caller has to run it.</summary>
    public static IEnumerator CallNextFrame(Action? action)
    {
        yield return Pause.EndOfFrame;
        action?.Invoke();
    }

    protected override void Initialization()
    {
        App.Paused += TellPaused;
        App.FocusChanged += TellFocus;
    }

    protected override void Finalization()
    {
        App.Paused -= TellPaused;
        App.FocusChanged -= TellFocus;
    }

    protected override void OnQuit()
    {
        IsApplicationQuitting = true;
        OnApplicationQuitEvent.CallEach();
        base.OnQuit();
    }

    protected override void OnUpdate()
    {
        TakePosted();
        CallDue();
        StartAndStopRoutines();
        if (Time.UnscaledNow > _perSecondUpdateTime)
        {
            _perSecondUpdateTime = Time.UnscaledNow + 1;
            OnPerSecondUpdateEvent.CallEach();
        }
        OnUpdateEvent.CallEach();
    }

    protected override void OnFixedUpdate() => OnFixedUpdateEvent.CallEach();

    protected override void OnLateUpdate() => OnLateUpdateEvent.CallEach();

    void Post(IActionHolder holder)
    {
        lock (_syncCallbacks)
            _syncCallbacks.Add(holder);
    }

    void TakePosted()
    {
        // Reading without the lock is fine: an action that is posted just now comes a frame later.
        if (_syncCallbacks.Count == 0)
            return;
        lock (_syncCallbacks)
        {
            _callbacks.AddRange(_syncCallbacks);
            _syncCallbacks.Clear();
        }
    }

    void CallDue()
    {
        var i = 0;
        while (i < _callbacks.Count)
        {
            var holder = _callbacks[i];
            if (!holder.IsReady)
            {
                i++;
                continue;
            }
            _callbacks.RemoveAt(i);
            holder.Call();
        }
    }

    void StartAndStopRoutines()
    {
        if (_routinesToStart.Count > 0)
        {
            _routines.RemoveAll(static r => !r.Running.IsRunning);
            foreach (var steps in TakeAll(_routinesToStart))
                _routines.Add((steps, Run(steps)));
        }
        if (_routinesToStop.Count == 0)
            return;
        foreach (var steps in TakeAll(_routinesToStop))
        {
            _routinesToStart.Remove(steps);   // another routine may have started and stopped it in the same step
            foreach (var (started, running) in _routines)
                if (started == steps)
                    running.Stop();
        }
    }

    /// <summary>Empties a list. Routines that are added while the taken ones are handled wait for the next update.</summary>
    static IEnumerator[] TakeAll(List<IEnumerator> routines)
    {
        IEnumerator[] taken = [.. routines];
        routines.Clear();
        return taken;
    }

    void TellPaused(bool paused) => OnApplicationPauseEvent.CallEach(paused);

    void TellFocus(bool focused) => OnApplicationFocusEvent.CallEach(focused);
}
