using System.Collections;
using Engine;

namespace SVCore;

/// <summary>
/// Lets windows finish something before the state changes: a reward that still flies, a save. Each registers a routine;
/// all of them run one after the other, once, and then the change goes on.
/// </summary>
public sealed class DelayersManager : Behaviour
{
    readonly List<Func<IEnumerator?>> _registered = [];
    readonly List<Func<IEnumerator?>> _batch = [];
    Func<IEnumerator?>? _current;
    GuardedRoutine? _currentSteps;
    Action? _callback, _deferredCallback;
    int _lastRun;

    public bool InProgress { get; private set; }

    public void Add(Func<IEnumerator?> delayer)
    {
        _registered.Add(delayer);
        if (InProgress)
            _batch.Add(delayer);
    }

    /// <summary>One that is running is left where it is.</summary>
    public void Remove(Func<IEnumerator?> delayer)
    {
        _registered.Remove(delayer);
        if (!InProgress)
            return;
        _batch.Remove(delayer);
        if (_current == delayer)
            LeaveCurrent();
    }

    /// <summary>Runs all delayers and then calls back: within this call when there is nothing to wait for.</summary>
    /// <param name="deferred">Only remembers the callback, in place of an earlier one, until <see cref="CallDelayedProcess"/>.</param>
    public void Process(bool deferred, Action callback)
    {
        if (deferred)
            _deferredCallback = callback;
        else
            Run(RunDelayers(callback));
    }

    public void CallDelayedProcess()
    {
        if (_deferredCallback is not { } callback)
            return;
        _deferredCallback = null;
        Process(deferred: false, callback);
    }

    /// <summary>The run ends without calling anybody.</summary>
    public void ClearCurrentCallback() => _callback = null;

    /// <summary>Ends a run at once; what it was to delay never happens.</summary>
    public void Stop(bool clearRegistered)
    {
        if (!InProgress)
            return;
        _lastRun++;
        LeaveCurrent();
        if (clearRegistered)
            _registered.Clear();
        _batch.Clear();
        (_callback, InProgress) = (null, false);
    }

    public void Clear()
    {
        _registered.Clear();
        _batch.Clear();
        InProgress = false;
    }

    /// <summary>As if nothing had ever been asked for: the game restarts.</summary>
    internal void Reset()
    {
        Stop(clearRegistered: true);
        Clear();
        _deferredCallback = null;
    }

    IEnumerator RunDelayers(Action callback)
    {
        var number = ++_lastRun;
        (_callback, _current, InProgress) = (callback, null, true);
        _batch.AddRange(_registered);
        while (number == _lastRun && _batch.Count > 0)
        {
            var delayer = _current = _batch[0];
            if (Begin(delayer) is { } steps && _current == delayer)
            {
                _currentSteps = new(steps);
                if (_currentSteps.Start(this) is { } running)
                    yield return running;
            }
            if (number == _lastRun && _current == delayer)
                _batch.Remove(delayer);
        }
        if (number == _lastRun)
            Finish();
    }

    static IEnumerator? Begin(Func<IEnumerator?> delayer)
    {
        try
        {
            return delayer();
        }
        catch (Exception error)
        {
            CoreHub.Log(error);
            return null;
        }
    }

    void LeaveCurrent()
    {
        _current = null;
        _currentSteps?.Stop();
    }

    void Finish()
    {
        _registered.Clear();
        var callback = _callback;
        (_current, _currentSteps, _callback, InProgress) = (null, null, null, false);
        callback?.Invoke();
    }
}
