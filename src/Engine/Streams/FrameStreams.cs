using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;

namespace Engine;

/// <summary>Which of the game's clocks a delay is counted on.</summary>
public enum GameTime
{
    Scaled,
    Unscaled,
    Real,
}

/// <summary>Streams of the frame itself, and operators that count in frames and in game time.</summary>
public static class FrameStreams
{
    static Emitter<Unit> _updates = new(), _fixedSteps = new(), _lateUpdates = new(), _ends = new();

    static FrameStreams() => GameLoop.OnReset(() => (_updates, _fixedSteps, _lateUpdates, _ends) = (new(), new(), new(), new()));

    public static IObservable<Unit> EveryUpdate => _updates;
    public static IObservable<Unit> EveryFixedStep => _fixedSteps;
    public static IObservable<Unit> EveryLateUpdate => _lateUpdates;
    public static IObservable<Unit> EveryFrameEnd => _ends;

    internal static void RunUpdate() => _updates.OnNext(Unit.Default);

    internal static void RunFixed() => _fixedSteps.OnNext(Unit.Default);

    internal static void RunLate() => _lateUpdates.OnNext(Unit.Default);

    internal static void RunEnd() => _ends.OnNext(Unit.Default);

    /// <summary>However many values come in a frame: the last of them, once, at the end of that frame.</summary>
    public static IObservable<T> ThrottleToFrameEnd<T>(this IObservable<T> source) => source.LastWithin(0);

    /// <summary>The last value, at the end of a frame, after so many frames without a new one.</summary>
    public static IObservable<T> ThrottleFrames<T>(this IObservable<T> source, int frames) => source.LastWithin(frames);

    /// <summary>The last value after so many seconds without a new one.</summary>
    public static IObservable<T> ThrottleSeconds<T>(this IObservable<T> source, double seconds, GameTime clock = GameTime.Unscaled) =>
        source.Select(value => Timer(seconds, clock: clock).Select(_ => value)).Switch();

    /// <summary>The frame knows of it only while a value waits. Otherwise it would hold everybody who goes together with his stream and never unsubscribes.</summary>
    static IObservable<T> LastWithin<T>(this IObservable<T> source, int quiet) => Observable.Create<T>(observer =>
    {
        T? last = default;
        var left = 0;
        var waiting = new SerialDisposable();
        var upstream = source.Subscribe(value =>
        {
            (last, left) = (value, quiet);
            waiting.Disposable ??= _ends.Subscribe(_ =>
            {
                if (left-- <= 0)
                    Tell();
            });
        }, observer.OnError, () =>
        {
            if (waiting.Disposable != null)
                Tell();
            observer.OnCompleted();
        });

        void Tell()
        {
            waiting.Disposable = null;
            observer.OnNext(last!);
        }

        return new CompositeDisposable(upstream, waiting);
    });

    /// <summary>Each value so many updates later.</summary>
    public static IObservable<T> DelayFrames<T>(this IObservable<T> source, int frames) =>
        source.Later(() => Time.FrameCount + frames, due => Time.FrameCount >= due);

    /// <summary>Each value so many seconds of a game clock later.</summary>
    public static IObservable<T> DelaySeconds<T>(this IObservable<T> source, double seconds, GameTime clock = GameTime.Scaled) =>
        source.Later(() => Now(clock) + seconds - 1e-9, due => Now(clock) >= due);

    static IObservable<T> Later<T>(this IObservable<T> source, Func<double> due, Func<double, bool> isDue) => Observable.Create<T>(observer =>
    {
        var waiting = new Queue<(double Due, T Value)>();
        var hasEnded = false;
        var upstream = source.Subscribe(value => waiting.Enqueue((due(), value)), observer.OnError, () =>
        {
            hasEnded = true;
            EndWhenEmpty();
        });
        var ticking = _updates.Subscribe(_ =>
        {
            while (waiting.TryPeek(out var next) && isDue(next.Due))
                observer.OnNext(waiting.Dequeue().Value);
            EndWhenEmpty();
        });

        void EndWhenEmpty()
        {
            if (hasEnded && waiting.Count == 0)
                observer.OnCompleted();
        }

        return new CompositeDisposable(upstream, ticking);
    });

    /// <summary>Counts up from 0: first after <paramref name="due"/> seconds (0 = at once), then every period; without one it ends.</summary>
    public static IObservable<long> Timer(double due, double? period = null, GameTime clock = GameTime.Scaled) => Observable.Create<long>(observer =>
    {
        var (count, next) = (0L, Now(clock) + due - 1e-9);
        var ticking = new SingleAssignmentDisposable();
        bool Tick()
        {
            while (Now(clock) >= next)
            {
                observer.OnNext(count++);
                if (period == null)
                {
                    observer.OnCompleted();
                    return false;
                }
                next += Math.Max(period.Value, 1e-6);
                if (ticking.IsDisposed)
                    return false;
            }
            return true;
        }
        if (due <= 0 && !Tick())
            return ticking;
        ticking.Disposable = _updates.Subscribe(_ =>
        {
            if (!Tick())
                ticking.Dispose();
        });
        return ticking;
    });

    /// <summary>Lets the first value through, then none for so many seconds.</summary>
    public static IObservable<T> ThrottleFirst<T>(this IObservable<T> source, double seconds, GameTime clock = GameTime.Unscaled) => Observable.Defer(() =>
    {
        var open = double.NegativeInfinity;
        return source.Where(_ =>
        {
            if (Now(clock) < open)
                return false;
            open = Now(clock) + seconds;
            return true;
        });
    });

    /// <summary>Each value with the one before it.</summary>
    public static IObservable<(T Previous, T Current)> Pairwise<T>(this IObservable<T> source) =>
        source.Scan((Previous: default(T)!, Current: default(T)!, Count: 0), (pair, value) => (pair.Current, value, Math.Min(pair.Count + 1, 2)))
            .Where(pair => pair.Count == 2).Select(pair => (pair.Previous, pair.Current));

    static double Now(GameTime clock) => clock switch
    {
        GameTime.Scaled => Time.Now,
        GameTime.Unscaled => Time.UnscaledNow,
        _ => Time.BootSeconds,
    };
}
