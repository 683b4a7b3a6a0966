using System.Threading;

namespace Engine;

/// <summary>
/// Something that happens to a control. Listeners are added by code; content can add calls of public methods.
/// A listener that fails is logged and never stops the others.
/// </summary>
[Authored]
public sealed class Signal
{
    [Authored] readonly List<SignalCall> _calls = [];
    Action[] _listeners = [];

    public IReadOnlyList<SignalCall> Calls => _calls;

    public void Add(Action listener) => _listeners = [.. _listeners, listener];

    public void Add(SignalCall call) => _calls.Add(call);

    public void Remove(Action listener) => _listeners = Array.FindAll(_listeners, l => l != listener);

    /// <summary>Removes what code has added; the calls that content wired stay.</summary>
    public void RemoveAll() => _listeners = [];

    public void Invoke()
    {
        for (var i = 0; i < _calls.Count; i++)
            _calls[i].Invoke(null);
        foreach (var listener in _listeners)
        {
            try
            {
                listener();
            }
            catch (Exception e)
            {
                Log.Exception(e, listener.Target);
            }
        }
    }

    /// <summary>Waits until the signal is next invoked.</summary>
    public async Task Next(CancellationToken token = default)
    {
        var invoked = new TaskCompletionSource();
        Action listener = () => invoked.TrySetResult();
        Add(listener);
        using var registration = token.Register(() => invoked.TrySetCanceled(token));
        try
        {
            await invoked.Task;
        }
        finally
        {
            Remove(listener);
        }
    }
}

/// <summary>Something that happens to a control, with a value: what the control has changed to.</summary>
[Authored]
public sealed class Signal<T>
{
    [Authored] readonly List<SignalCall> _calls = [];
    Action<T>[] _listeners = [];

    public IReadOnlyList<SignalCall> Calls => _calls;

    public void Add(Action<T> listener) => _listeners = [.. _listeners, listener];

    public void Add(SignalCall call) => _calls.Add(call);

    public void Remove(Action<T> listener) => _listeners = Array.FindAll(_listeners, l => l != listener);

    /// <summary>Removes what code has added; the calls that content wired stay.</summary>
    public void RemoveAll() => _listeners = [];

    public void Invoke(T value)
    {
        for (var i = 0; i < _calls.Count; i++)
            _calls[i].Invoke(value);
        foreach (var listener in _listeners)
        {
            try
            {
                listener(value);
            }
            catch (Exception e)
            {
                Log.Exception(e, listener.Target);
            }
        }
    }

    /// <summary>Waits until the signal is next invoked, and returns its value.</summary>
    public async Task<T> Next(CancellationToken token = default)
    {
        var invoked = new TaskCompletionSource<T>();
        Action<T> listener = value => invoked.TrySetResult(value);
        Add(listener);
        using var registration = token.Register(() => invoked.TrySetCanceled(token));
        try
        {
            return await invoked.Task;
        }
        finally
        {
            Remove(listener);
        }
    }
}
