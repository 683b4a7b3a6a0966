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
    Routine? _routine;
    Action? _callback, _deferredCallback;

    public bool InProgress { get; private set; }

    public void Add(Func<IEnumerator?> delayer)
    {
        _registered.Add(delayer);
        if (InProgress) _batch.Add(delayer);
    }

    /// <summary>One that is running is left where it is.</summary>
    public void Remove(Func<IEnumerator?> delayer)
    {
        _registered.Remove(delayer);
        if (!InProgress) return;
        _batch.Remove(delayer);
        if (_current == delayer) _current = null;
    }

    /// <summary>Runs all delayers and then calls back: within this call when there is nothing to wait for.</summary>
    /// <param name="deferred">Only remembers the callback, in place of an earlier one, until <see cref="CallDelayedProcess"/>.</param>
    public void Process(bool deferred, Action callback)
    {
        if (deferred)
        {
            _deferredCallback = callback;
            return;
        }
        var run = Run(RunDelayers(callback));
        if (run.IsRunning) _routine = run;   // one that is over may have led to another
    }

    public void CallDelayedProcess()
    {
        if (_deferredCallback is not { } callback) return;
        _deferredCallback = null;
        Process(deferred: false, callback);
    }

    /// <summary>The run ends without calling anybody.</summary>
    public void ClearCurrentCallback() => _callback = null;

    /// <summary>Ends a run at once; what it was to delay never happens.</summary>
    public void Stop(bool clearRegistered)
    {
        if (!InProgress || _routine == null) return;
        _routine.Stop();
        if (clearRegistered) _registered.Clear();
        _batch.Clear();
        (_current, _routine, _callback, InProgress) = (null, null, null, false);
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
        (_callback, _current, InProgress) = (callback, null, true);
        _batch.AddRange(_registered);
        while (_batch.Count > 0)
        {
            var delayer = _current = _batch[0];
            if (Begin(delayer) is { } steps)
                while (_current == delayer && GuardedSteps.TryStep(steps, this, out var wait))
                    if (!GuardedSteps.IsOver(wait)) yield return wait;
            if (_current == delayer) _batch.Remove(delayer);
        }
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

    void Finish()
    {
        _registered.Clear();
        var callback = _callback;
        (_current, _routine, _callback, InProgress) = (null, null, null, false);
        callback?.Invoke();
    }
}
