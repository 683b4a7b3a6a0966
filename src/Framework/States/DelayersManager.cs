using System.Collections;
using Engine;

namespace SVCore;

/// <summary>
/// Lets windows finish something before the state changes, such as a reward that still flies. They register routines, the delayers, which
/// run one after the other. Then the change goes on, and the delayers are forgotten.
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

    /// <summary>Removes a delayer. One that runs is stopped where it is.</summary>
    public void Remove(Func<IEnumerator?> delayer)
    {
        _registered.Remove(delayer);
        if (!InProgress)
            return;
        _batch.Remove(delayer);
        if (_current == delayer)
            LeaveCurrent();
    }

    /// <summary>Runs all delayers and then calls back. Without delayers that happens before this method returns.</summary>
    /// <param name="deferred">Waits for <see cref="CallDelayedProcess"/>. Only the last deferred callback is remembered.</param>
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

    /// <summary>Lets the delayers run to their end without calling back.</summary>
    public void ClearCurrentCallback() => _callback = null;

    /// <summary>Stops the delayers at once, without calling back.</summary>
    public void Stop(bool clearRegistered)
    {
        if (!InProgress)
            return;
        _lastRun++;
        LeaveCurrent();
        if (clearRegistered)
            _registered.Clear();
        _batch.Clear();
        _callback = null;
        InProgress = false;
    }

    public void Clear()
    {
        _registered.Clear();
        _batch.Clear();
        InProgress = false;
    }

    /// <summary>Forgets everything, because the game restarts.</summary>
    internal void Reset()
    {
        Stop(clearRegistered: true);
        Clear();
        _deferredCallback = null;
    }

    IEnumerator RunDelayers(Action callback)
    {
        var number = ++_lastRun;
        _callback = callback;
        _current = null;
        InProgress = true;
        _batch.AddRange(_registered);
        while (number == _lastRun && _batch.Count > 0)
        {
            var delayer = _batch[0];
            _current = delayer;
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
        _current = null;
        _currentSteps = null;
        _callback = null;
        InProgress = false;
        callback?.Invoke();
    }
}
