using System.Threading;

namespace Engine;

public enum LoopKind
{
    /// <summary>Every turn begins at the start again.</summary>
    Restart,

    /// <summary>Every second turn runs backwards.</summary>
    BackAndForth,
}

/// <summary>
/// A change of something over time: a size, a place, any number. It starts by itself with the next frame and
/// takes as its start what it finds when it begins. It ends when done, when killed, or when its target is destroyed.
/// </summary>
public abstract class Tween : IDisposable
{
    public const int Endless = int.MaxValue;

    enum State { Paused, Playing, Done, Killed }

    State _state = State.Playing;
    bool _hasBegun, _isAtEnd;
    int _turn;
    float _strength;
    Ease _ease;
    Action? _onStart, _onUpdate, _onComplete, _onKill;
    TaskCompletionSource? _task;

    private protected Tween(float seconds)
    {
        Length = Math.Max(0, seconds);
        Tweens.Add(this);
    }

    /// <summary>Seconds of one turn, without the delay.</summary>
    public float Length { get; private protected set; }

    public float Delay { get; private set; }

    public int Loops { get; private set; } = 1;

    public LoopKind LoopKind { get; private set; }

    /// <summary>Whether the tween follows real time, and so runs while the game stands still.</summary>
    public bool IsUnscaled { get; private set; }

    /// <summary>Who the tween belongs to; <see cref="Kill(object, bool)"/> finds it by that.</summary>
    public object? Target { get; private set; }

    /// <summary>Seconds since the start, the delay included.</summary>
    public double Elapsed { get; private set; }

    public bool IsPlaying => _state == State.Playing;

    /// <summary>Whether the tween is neither at its end nor killed.</summary>
    public bool IsActive => _state is State.Playing or State.Paused;

    public bool IsComplete => _state == State.Done;

    /// <summary>Seconds of the delay and all turns together.</summary>
    internal double Span => Loops == Endless && Length > 0 ? double.PositiveInfinity : Delay + (double)Length * Loops;

    /// <summary>Whether the tween is a part of a sequence, which moves it.</summary>
    internal bool IsPart { get; set; }

    /// <summary>Changes a number that is read when the tween begins, and written in every frame.</summary>
    public static Tween Float(Func<float> get, Action<float> set, float to, float seconds) =>
        new ValueTween<float>(get, set, to, seconds, static (a, b, t) => a + (b - a) * t);

    public static Tween Float(float from, float to, float seconds, Action<float> set) => Float(() => from, set, to, seconds);

    public static Tween Vector(Func<Vector3> get, Action<Vector3> set, Vector3 to, float seconds) =>
        new ValueTween<Vector3>(get, set, to, seconds, static (a, b, t) => a + (b - a) * t);

    public static Tween Vector(Func<Vector2> get, Action<Vector2> set, Vector2 to, float seconds) =>
        new ValueTween<Vector2>(get, set, to, seconds, static (a, b, t) => a + (b - a) * t);

    public static Tween Color(Func<Color> get, Action<Color> set, Color to, float seconds) =>
        new ValueTween<Color>(get, set, to, seconds, static (a, b, t) => a + (b - a) * t);

    /// <param name="strength">See <see cref="Easing.Evaluate"/>.</param>
    public Tween SetEase(Ease ease, float strength = 0)
    {
        _ease = ease;
        _strength = strength;
        return this;
    }

    public Tween SetDelay(float seconds)
    {
        Delay = Math.Max(0, seconds);
        return this;
    }

    /// <param name="count">Number of turns; <see cref="Endless"/> never ends.</param>
    public Tween SetLoops(int count, LoopKind kind = LoopKind.Restart)
    {
        (Loops, LoopKind) = (count < 0 ? Endless : Math.Max(1, count), kind);
        return this;
    }

    public Tween SetUnscaled(bool unscaled = true)
    {
        IsUnscaled = unscaled;
        return this;
    }

    public Tween SetTarget(object? target)
    {
        Target = target;
        return this;
    }

    /// <summary>Called when the delay is over.</summary>
    public Tween OnStart(Action action)
    {
        _onStart += action;
        return this;
    }

    public Tween OnUpdate(Action action)
    {
        _onUpdate += action;
        return this;
    }

    /// <summary>Called when the tween reaches its end, not when it is killed before.</summary>
    public Tween OnComplete(Action action)
    {
        _onComplete += action;
        return this;
    }

    /// <summary>Called when the tween stops for good, whichever way.</summary>
    public Tween OnKill(Action action)
    {
        _onKill += action;
        return this;
    }

    public Tween Play()
    {
        if (_state == State.Paused)
            _state = State.Playing;
        if (_state == State.Playing)
            Tweens.Add(this);
        return this;
    }

    public Tween Pause()
    {
        if (_state == State.Playing)
            _state = State.Paused;
        return this;
    }

    /// <summary>Plays from the start again, from the values it began with. A killed tween stays dead.</summary>
    public Tween Restart()
    {
        if (_state == State.Killed)
            return this;
        Rewind();
        _state = State.Playing;
        Tweens.Add(this);
        return this;
    }

    /// <summary>Jumps to a moment, counted from the start with its delay. It goes on as it was: playing or paused.</summary>
    public Tween GoTo(double seconds)
    {
        if (!IsActive)
            return this;
        Place(Math.Clamp(seconds, 0, Span));
        if (IsActive && Elapsed >= Span)
            End();
        return this;
    }

    /// <summary>Jumps to the end and tells so. A tween that never ends is killed where it is.</summary>
    public void Complete()
    {
        if (!IsActive)
            return;
        if (double.IsInfinity(Span))
        {
            Kill();
            return;
        }
        End();
    }

    /// <summary>Stops the tween for good: where it is, or at its end with <see cref="OnComplete"/> called.</summary>
    public void Kill(bool complete = false)
    {
        if (complete)
            Complete();
        if (_state == State.Killed)
            return;
        var wasActive = IsActive;
        _state = State.Killed;
        KillParts();
        if (wasActive)
            Finish();
    }

    private protected virtual void KillParts() { }

    void IDisposable.Dispose()
    {
        Kill();
        GC.SuppressFinalize(this);
    }

    /// <summary>Kills all tweens of a target. True when there was one.</summary>
    public static bool Kill(object target, bool complete = false) => Tweens.Kill(target, complete);

    public static bool IsAny(object target) => Tweens.IsAny(target);

    /// <summary>A task that ends with the tween, killed or done. The token kills the tween and cancels the task.</summary>
    public Task ToTask(CancellationToken token = default)
    {
        if (token.IsCancellationRequested)
        {
            Kill();
            return Task.FromCanceled(token);
        }
        if (!IsActive)
            return Task.CompletedTask;
        _task ??= new TaskCompletionSource();
        if (!token.CanBeCanceled)
            return _task.Task;
        var task = new TaskCompletionSource();
        var registration = token.Register(() =>
        {
            task.TrySetCanceled(token);
            Kill();
        });
        OnKill(() =>
        {
            registration.Unregister();
            task.TrySetResult();
        });
        return task.Task;
    }

    internal bool IsListed { get; set; }

    internal bool BelongsTo(object target) => Target == null ? HasPartOf(target) : ReferenceEquals(Target, target);

    private protected virtual bool HasPartOf(object target) => false;

    /// <summary>Whether what the tween changes is gone.</summary>
    internal virtual bool IsOrphan => Target is EngineObject { IsDestroyed: true };

    internal void Advance()
    {
        if (IsOrphan)
        {
            Kill();
            return;
        }
        Place(Elapsed + (IsUnscaled ? Time.UnscaledDelta : Time.Delta));
        // Frames add up to a little less than the whole.
        if (IsActive && Elapsed >= Span - 1e-5)
            End();
    }

    /// <summary>Moves a part of a sequence to a moment of the time that the sequence owns.</summary>
    internal void AdvanceTo(double time)
    {
        if (_state == State.Killed)
            return;
        var isAtEnd = time >= Span - 1e-5;
        Place(isAtEnd ? Span : time);
        var wasAtEnd = _isAtEnd;
        _isAtEnd = isAtEnd;
        if (!isAtEnd || wasAtEnd || _state == State.Killed)
            return;
        Call(_onComplete);
        Finish();
    }

    void End()
    {
        if (Elapsed < Span || !_hasBegun)
            Place(Span);
        if (!IsActive)
            return;
        _state = State.Done;
        Call(_onComplete);
        if (_state == State.Done)
            Finish();   // else it was started anew
    }

    void Finish()
    {
        Call(_onKill);
        var task = _task;
        _task = null;
        task?.TrySetResult();
    }

    /// <summary>Returns to the values that the tween began with, without telling anybody.</summary>
    internal void Rewind()
    {
        Elapsed = 0;
        _turn = 0;
        _isAtEnd = false;
        if (_hasBegun)
            Return();
    }

    void Place(double time)
    {
        Elapsed = time;
        var inner = time - Delay;
        if (!_hasBegun)
        {
            if (inner < 0)
                return;
            _hasBegun = true;
            Begin();
            Call(_onStart);
        }
        var turn = Length <= 0 ? Loops - 1 : (int)Math.Clamp(Math.Floor(inner / Length), 0, Loops - 1);
        if (turn > _turn)
            EndTurn(_turn);
        _turn = turn;
        // A sequence with an endless part has one turn without end.
        var at = Length <= 0 ? 0 : (float)Math.Clamp(turn == 0 ? inner : inner - (double)Length * turn, 0, Length);
        Show(IsBackwards(turn) ? Length - at : at);
        Call(_onUpdate);
    }

    private protected bool IsBackwards(int turn) => LoopKind == LoopKind.BackAndForth && turn % 2 == 1;

    /// <summary>How far along the change is, 0 to 1 and sometimes beyond, at a moment of one turn.</summary>
    private protected float Phase(float at, Ease unset)
    {
        var t = Length <= 0 ? 1 : at / Length;
        return Easing.Evaluate(_ease == Ease.Unset ? unset : _ease, t, _strength);
    }

    private protected bool HasEase => _ease != Ease.Unset;

    /// <summary>Reads where things are before the first change.</summary>
    private protected virtual void Begin() { }

    /// <summary>Shows a moment, in seconds of one turn.</summary>
    private protected abstract void Show(float at);

    private protected virtual void EndTurn(int turn) { }

    private protected virtual void Return() => Show(0);

    private protected static void Call(Action? action)
    {
        try
        {
            action?.Invoke();
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
