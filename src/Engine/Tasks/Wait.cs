using System.Diagnostics;
using System.Threading;

namespace Engine;

/// <summary>
/// What asynchronous game code on the main thread awaits. Each wait ends in a named step of a frame,
/// and is cancelled by its token.
/// </summary>
public static class Wait
{
    static readonly TimeSpan _longestWork = TimeSpan.FromSeconds(30);
    static readonly Waiters _fixed = new(), _update = new(), _late = new(), _afterUpdates = new(), _endOfFrame = new();

    /// <summary>Waits for the update of the next frame, never of this one.</summary>
    public static Task NextFrame(CancellationToken token = default) => Frames(1, token);

    public static Task Frames(int count, CancellationToken token = default)
    {
        if (count <= 0)
            return Task.CompletedTask;
        var frame = Time.FrameCount + count;
        return _update.Add(() => Time.FrameCount >= frame, token);
    }

    /// <summary>Waits until the waits of the update are looked at again, which can still be in this frame.</summary>
    public static Task Update(CancellationToken token = default) => _update.Add(null, token);

    public static Task FixedUpdate(CancellationToken token = default) => _fixed.Add(null, token);

    /// <summary>Waits until all late updates of the frame have run.</summary>
    public static Task LateUpdate(CancellationToken token = default) => _late.Add(null, token);

    /// <summary>Waits until everything is laid out, just before drawing.</summary>
    public static Task LastUpdate(CancellationToken token = default) => _afterUpdates.Add(null, token);

    /// <summary>Waits until the frame has been drawn.</summary>
    public static Task EndOfFrame(CancellationToken token = default) => _endOfFrame.Add(null, token);

    /// <summary>Waits for scaled seconds: they stand still while the game is paused.</summary>
    public static Task Seconds(double seconds, CancellationToken token = default)
    {
        if (seconds <= 0)
            return Done(token);
        var end = Time.Now + seconds - 1e-9;
        return _update.Add(() => Time.Now >= end, token);
    }

    public static Task UnscaledSeconds(double seconds, CancellationToken token = default)
    {
        if (seconds <= 0)
            return Done(token);
        var end = Time.UnscaledNow + seconds - 1e-9;
        return _update.Add(() => Time.UnscaledNow >= end, token);
    }

    /// <summary>Waits for seconds of the real clock, long frames and pauses of the window included.</summary>
    public static Task RealSeconds(double seconds, CancellationToken token = default)
    {
        if (seconds <= 0)
            return Done(token);
        var end = Time.BootSeconds + seconds - 1e-9;
        return _update.Add(() => Time.BootSeconds >= end, token);
    }

    /// <summary>Waits until a condition holds. It is asked at once, then in every update.</summary>
    public static Task Until(Func<bool> condition, CancellationToken token = default) =>
        token.IsCancellationRequested ? Task.FromCanceled(token) : condition() ? Task.CompletedTask : _update.Add(condition, token);

    public static Task While(Func<bool> condition, CancellationToken token = default) => Until(() => !condition(), token);

    /// <summary>
    /// Waits for work of other threads and of the disk. A game that does not run live stands still meanwhile, so that it comes out the
    /// same every time; such work must not wait for frames itself.
    /// </summary>
    public static Task Work(Task work)
    {
        if (Time.IsLive)
            return work;
        for (var patience = Stopwatch.StartNew(); !work.IsCompleted && patience.Elapsed < _longestWork;)
        {
            MainThread.RunPosted();
            Thread.Yield();
        }
        return work;
    }

    /// <summary>How long a frame may stand still for the disk. Only somebody who plays is in a hurry.</summary>
    public static TimeSpan Patience(double seconds) => Time.IsLive ? TimeSpan.FromSeconds(seconds) : _longestWork;

    static Task Done(CancellationToken token) => token.IsCancellationRequested ? Task.FromCanceled(token) : Task.CompletedTask;

    internal static void RunFixed()
    {
        Routines.FixedUpdate();
        _fixed.Run();
        FrameStreams.RunFixed();
    }

    internal static void RunUpdate()
    {
        MainThread.RunPosted();
        _update.Run();
        FrameStreams.RunUpdate();
    }

    internal static void RunLate()
    {
        _late.Run();
        FrameStreams.RunLate();
    }

    internal static void RunAfterUpdates() => _afterUpdates.Run();

    internal static void RunEndOfFrame()
    {
        Routines.EndOfFrame();
        _endOfFrame.Run();
        FrameStreams.RunEnd();
    }

    internal static void Reset()
    {
        foreach (var waiters in (Waiters[])[_fixed, _update, _late, _afterUpdates, _endOfFrame])
            waiters.Clear();
    }

    /// <summary>Tasks that end in one step of the frame, in the order in which they were made.</summary>
    sealed class Waiters
    {
        sealed class Waiter(Func<bool>? isOver) : TaskCompletionSource
        {
            public Func<bool>? IsOver { get; } = isOver;
            public CancellationTokenRegistration Registration { get; set; }
        }

        readonly List<Waiter> _waiting = [];

        public Task Add(Func<bool>? isOver, CancellationToken token)
        {
            if (token.IsCancellationRequested)
                return Task.FromCanceled(token);
            var waiter = new Waiter(isOver);
            if (token.CanBeCanceled)
                waiter.Registration = token.Register(() => waiter.TrySetCanceled(token));
            _waiting.Add(waiter);
            return waiter.Task;
        }

        public void Run()
        {
            // Waits that are made while others end belong to the next run.
            var count = _waiting.Count;
            if (count == 0)
                return;
            for (var i = 0; i < count && i < _waiting.Count; i++)
            {
                var waiter = _waiting[i];
                if (waiter.Task.IsCompleted)
                    continue;
                try
                {
                    if (waiter.IsOver != null && !waiter.IsOver())
                        continue;
                }
                catch (Exception e)
                {
                    waiter.TrySetException(e);
                    continue;
                }
                waiter.Registration.Unregister();
                waiter.TrySetResult();
            }
            _waiting.RemoveAll(static w => w.Task.IsCompleted);
        }

        public void Clear() => _waiting.Clear();
    }
}
