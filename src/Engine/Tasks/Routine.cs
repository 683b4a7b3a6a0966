using System.Collections;

namespace Engine;

/// <summary>A method that runs step by step over many frames. Stopped, it never goes on.</summary>
public sealed class Routine
{
    readonly Stack<IEnumerator> _steps = new();
    Pause? _pause;
    Routine? _waitsFor;
    long _steppedAt = -1;   // frame
    bool _isStepping;

    internal Routine(Behaviour owner, IEnumerator steps)
    {
        Owner = owner;
        _steps.Push(steps);
    }

    public Behaviour Owner { get; }

    public bool IsRunning { get; private set; } = true;

    public void Stop()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        if (!_isStepping)
            DropSteps();
    }

    void DropSteps()
    {
        while (_steps.TryPop(out var steps))
        {
            try
            {
                (steps as IDisposable)?.Dispose();
            }
            catch (Exception e)
            {
                Log.Exception(e, Owner);   // whoever switches the object off has others to stop
            }
        }
    }

    /// <summary>Whether the routine that this one waited for has ended since its own turn in this frame.</summary>
    internal bool IsReleased => IsRunning && _waitsFor is { IsRunning: false } && _steppedAt != Time.FrameCount;

    internal Routines.Phase Phase => _pause?.Phase ?? Routines.Phase.Update;

    internal void Step()
    {
        if (!IsRunning)
            return;
        // Started by a component's update, it comes by here once more in the same frame.
        if (Phase == Routines.Phase.Update && _steppedAt == Time.FrameCount)
            return;
        if (_waitsFor is { IsRunning: true } || _pause is { IsOver: false })
            return;
        _waitsFor = null;
        _pause = null;
        _steppedAt = Time.FrameCount;
        _isStepping = true;
        try
        {
            Advance();
        }
        catch (Exception e)
        {
            Log.Exception(e, Owner);
            IsRunning = false;
        }
        _isStepping = false;
        if (!IsRunning)
            DropSteps();
    }

    void Advance()
    {
        while (IsRunning && _steps.TryPeek(out var steps))
        {
            if (!steps.MoveNext())
            {
                _steps.Pop();
                continue;
            }
            switch (steps.Current)
            {
                case IEnumerator inner:
                    _steps.Push(inner);
                    continue;
                case Task task:
                    _steps.Push(task.ToRoutine());
                    continue;
                case Routine { IsRunning: true } other:
                    _waitsFor = other;
                    return;
                case Pause pause:
                    _pause = pause;
                    return;
                default:
                    return;
            }
        }
        IsRunning = false;
    }
}

/// <summary>All running routines. Each belongs to a component and ends when its object is switched off.</summary>
static class Routines
{
    public enum Phase { Update, Fixed, EndOfFrame }

    static readonly List<Routine> _running = [];

    public static Routine Start(Behaviour owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        if (!owner.SceneObject.IsActive)
        {
            Log.Error($"A routine cannot start on \"{owner.Name}\": it is not active.", owner);
            routine.Stop();
            return routine;
        }
        _running.Add(routine);   // first, for its first step may switch the object off
        routine.Step();
        return routine;
    }

    public static void StopAll(Behaviour owner)
    {
        for (var i = 0; i < _running.Count; i++)
            if (_running[i].Owner == owner)
                _running[i].Stop();
    }

    public static void Update() => Run(Phase.Update);

    public static void FixedUpdate() => Run(Phase.Fixed);

    public static void EndOfFrame() => Run(Phase.EndOfFrame);

    static void Run(Phase phase)
    {
        // Those started meanwhile made their first step already.
        var count = _running.Count;
        for (var i = 0; i < count; i++)
            if (_running[i].IsRunning && _running[i].Phase == phase)
                _running[i].Step();
        while (_running.Find(static r => r.IsReleased) is { } released)
            released.Step();
        _running.RemoveAll(static r => !r.IsRunning);
    }

    public static void Reset()
    {
        foreach (var routine in _running.ToArray())
            routine.Stop();
        _running.Clear();
    }
}
