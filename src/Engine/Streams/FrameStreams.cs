using System.Reactive;
using System.Reactive.Disposables;
using Observable = System.Reactive.Linq.Observable;

namespace Engine;

/// <summary>Which of the game's clocks a timer follows.</summary>
public enum GameTime
{
    Scaled,
    Unscaled,
}

/// <summary>Streams of the frame itself, and operators that count in frames.</summary>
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

    /// <summary>Tells only the last value of a frame, once, at the end of that frame.</summary>
    public static IObservable<T> ThrottleToFrameEnd<T>(this IObservable<T> source) => source.LastWithin(0);

    /// <summary>Tells the last value at the end of a frame, after so many frames without a new one.</summary>
    public static IObservable<T> ThrottleFrames<T>(this IObservable<T> source, int frames) => source.LastWithin(frames);

    /// <summary>
    /// Listens to the frame only while a value waits. Otherwise the frame would hold everybody who goes together with his stream and never
    /// unsubscribes.
    /// </summary>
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

    /// <summary>
    /// Counts up from 0: first after <paramref name="due"/> seconds (0 = at once), then every period; without one it ends.
    /// </summary>
    public static IObservable<long> Timer(double due, double? period = null, GameTime clock = GameTime.Scaled) =>
        Observable.Create<long>(observer => Count(observer, due, period, clock));

    static IDisposable Count(IObserver<long> observer, double due, double? period, GameTime clock)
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
    }

    static double Now(GameTime clock) => clock == GameTime.Scaled ? Time.Now : Time.UnscaledNow;
}
