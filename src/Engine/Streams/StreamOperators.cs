/*
 * Builds the operators as Operator objects whose Subscribe makes a fresh state object, which is
 * also the disposable that the subscriber gets. Follow subscribes it to the source; values then
 * pass through Take or an Inlet to Send, and the end passes through End, which calls Leave to let
 * go of the sources. Operators with one source derive from Link, while Merging and Combining give
 * an Inlet to each of theirs. A source may tell values or end while it is being subscribed to,
 * before its disposable exists, and every Follow has to cope with that.
 */
using System.Reactive.Disposables;

namespace Engine.Streams;

/// <summary>
/// The usual operators of streams. Those of System.Reactive do the same, but cannot be compiled ahead: over a thousand methods had to be
/// compiled at each start. These have a namespace of their own because lists that are streams as well have others of the same names.
/// </summary>
public static class StreamOperators
{
    public static IObservable<TResult> Select<T, TResult>(this IObservable<T> source, Func<T, TResult> select) =>
        new Operator<TResult>(to => new Selecting<T, TResult>(to, select).Follow(source));

    public static IObservable<T> Where<T>(this IObservable<T> source, Func<T, bool> isWanted) =>
        new Operator<T>(to => new Choosing<T>(to, isWanted).Follow(source));

    public static IObservable<T> DistinctUntilChanged<T>(this IObservable<T> source) =>
        new Operator<T>(to => new Comparing<T>(to).Follow(source));

    public static IObservable<T> Skip<T>(this IObservable<T> source, int count) =>
        new Operator<T>(to => new Skipping<T>(to, count).Follow(source));

    /// <param name="count">At least one.</param>
    public static IObservable<T> Take<T>(this IObservable<T> source, int count) =>
        new Operator<T>(to => new Taking<T>(to, count).Follow(source));

    public static IObservable<T> StartWith<T>(this IObservable<T> source, T first) => new Operator<T>(to =>
    {
        var passing = new Passing<T>(to);
        // Told before the source is subscribed to, so it comes ahead even of a value that the
        // source tells at once.
        passing.OnNext(first);
        return passing.IsOver ? passing : passing.Follow(source);
    });

    public static IObservable<T> Merge<T>(this IObservable<T> one, IObservable<T> other) => MergeAll([one, other]);

    internal static IObservable<T> MergeAll<T>(IObservable<T>[] sources) => new Operator<T>(to => new Merging<T>(to).Follow(sources));

    public static IObservable<(TFirst First, TSecond Second)> CombineLatest<TFirst, TSecond>(
        this IObservable<TFirst> first, IObservable<TSecond> second) =>
        first.CombineLatest(second, static (one, other) => (one, other));

    public static IObservable<TResult> CombineLatest<TFirst, TSecond, TResult>(
        this IObservable<TFirst> first, IObservable<TSecond> second, Func<TFirst, TSecond, TResult> combine) =>
        new Operator<TResult>(to => new Combining<TFirst, TSecond, TResult>(to, combine).Follow(first, second));

    public static IObservable<TResult> CombineLatest<T1, T2, T3, TResult>(
        this IObservable<T1> first, IObservable<T2> second, IObservable<T3> third, Func<T1, T2, T3, TResult> combine) =>
        first.CombineLatest(second).CombineLatest(third, (both, last) => combine(both.First, both.Second, last));

    /// <summary>Tells the values of the stream that came last.</summary>
    public static IObservable<T> Switch<T>(this IObservable<IObservable<T>> sources) =>
        new Operator<T>(to => new Switching<T>(to).Follow(sources));

    sealed class Operator<T>(Func<IObserver<T>, IDisposable> subscribe) : IObservable<T>
    {
        /// <summary>
        /// Runs the function anew for each observer, so counters and last values are not shared,
        /// and the sources are not touched before somebody subscribes.
        /// </summary>
        public IDisposable Subscribe(IObserver<T> observer) => subscribe(observer);
    }

    /// <summary>
    /// A subscription to an operator. Nothing is heard of it any more after its end, and an observer that throws ends it.
    /// </summary>
    abstract class Outlet<T>(IObserver<T> to) : IDisposable
    {
        /// <summary>
        /// Null once the subscription is over, which is what IsOver reads.
        /// </summary>
        IObserver<T>? _to = to;

        public bool IsOver => _to == null;

        protected void Send(T value)
        {
            try
            {
                _to?.OnNext(value);
            }
            catch
            {
                // The exception goes on to the source, and an Emitter logs it and carries on.
                // Without this the failed observer would be called again with the next value.
                Dispose();
                throw;
            }
        }

        protected void End(Exception? error = null)
        {
            if (_to is not { } to)
                return;
            // Cleared before the observer is told, so that a value or a second end arriving during
            // that call finds nobody. The end is thus told once at most.
            _to = null;
            try
            {
                if (error == null)
                    to.OnCompleted();
                else
                    to.OnError(error);
            }
            finally
            {
                // Lets go of the sources even if the observer throws.
                Dispose();
            }
        }

        public void Dispose()
        {
            _to = null;
            // Runs again if the subscriber disposes after the end, so Leave has to bear repeated
            // calls.
            Leave();
        }

        protected abstract void Leave();
    }

    /// <summary>A subscription to an operator that hears a single stream.</summary>
    abstract class Link<T, TResult>(IObserver<TResult> to) : Outlet<TResult>(to), IObserver<T>
    {
        IDisposable? _source;

        public IDisposable Follow(IObservable<T> source)
        {
            // _source is still null while this runs, so an end in the meantime has nothing to
            // dispose. Take(1) on a ReactiveValue ends on the present value, and only the check
            // below removes it from the observers of that value.
            _source = source.Subscribe(this);
            if (IsOver)
                Leave();   // it ended with a value that came at once
            return this;
        }

        public void OnNext(T value)
        {
            // A source may go on telling after the end, for instance while it is still being
            // subscribed to. Take is spared such values.
            if (!IsOver)
                Take(value);
        }

        protected abstract void Take(T value);

        /// <summary>Asks the function that the operator was given. One that throws ends the stream.</summary>
        protected bool TryAsk<TAnswer>(Func<T, TAnswer> question, T value, out TAnswer answer)
        {
            try
            {
                // Only the question stands in the try. Its exception reaches the observer as an
                // error, while one thrown by the observer in Send goes back to the source.
                answer = question(value);
                return true;
            }
            catch (Exception error)
            {
                answer = default!;
                End(error);
                return false;
            }
        }

        public void OnError(Exception error) => End(error);

        /// <summary>
        /// Switching overrides this, as its end has to wait for the inner stream.
        /// </summary>
        public virtual void OnCompleted() => End();

        protected override void Leave()
        {
            var source = _source;
            // Cleared before disposing, so that a nested or later call finds nothing left to do.
            _source = null;
            source?.Dispose();
        }
    }

    sealed class Passing<T>(IObserver<T> to) : Link<T, T>(to)
    {
        protected override void Take(T value) => Send(value);
    }

    sealed class Selecting<T, TResult>(IObserver<TResult> to, Func<T, TResult> select) : Link<T, TResult>(to)
    {
        protected override void Take(T value)
        {
            if (TryAsk(select, value, out var result))
                Send(result);
        }
    }

    sealed class Choosing<T>(IObserver<T> to, Func<T, bool> isWanted) : Link<T, T>(to)
    {
        protected override void Take(T value)
        {
            if (TryAsk(isWanted, value, out var passes) && passes)
                Send(value);
        }
    }

    sealed class Comparing<T>(IObserver<T> to) : Link<T, T>(to)
    {
        T _last = default!;
        /// <summary>
        /// Needed because the default can be a real value: a first 0 in a stream of int has to
        /// pass.
        /// </summary>
        bool _hasLast;

        protected override void Take(T value)
        {
            if (_hasLast && EqualityComparer<T>.Default.Equals(_last, value))
                return;
            (_last, _hasLast) = (value, true);
            // Comes after the value is kept, so that one told during this call is compared with
            // it. The values 1, 1, 2, 1 come out as 1, 2, 1.
            Send(value);
        }
    }

    sealed class Skipping<T>(IObserver<T> to, int count) : Link<T, T>(to)
    {
        int _left = count;

        protected override void Take(T value)
        {
            // A count of zero or less skips nothing; with 2, the values 1, 2, 3 come out as 3.
            if (_left > 0)
                _left--;
            else
                Send(value);
        }
    }

    sealed class Taking<T>(IObserver<T> to, int count) : Link<T, T>(to)
    {
        int _left = count;

        protected override void Take(T value)
        {
            if (_left == 0)
                return;   // it changed its own source while it was told the last value
            // Counted before sending, so that a value told meanwhile sees the new number. With a
            // count of 1 it finds 0 and is dropped, and then the outer call ends the stream.
            var isLast = --_left == 0;
            Send(value);
            if (isLast)
                End();
        }
    }

    /// <summary>Listens to one of the streams of an operator that hears several.</summary>
    sealed class Inlet<T>(Action<T> next, Action<Exception?> end) : IObserver<T>
    {
        public void OnNext(T value) => next(value);

        /// <summary>
        /// Both ways of ending share one callback, in which null means that the stream completed
        /// without a failure.
        /// </summary>
        public void OnError(Exception error) => end(error);

        public void OnCompleted() => end(null);
    }

    sealed class Merging<T>(IObserver<T> to) : Outlet<T>(to)
    {
        /// <summary>
        /// Once disposed, it disposes whatever is added later. A source that ends the merge while
        /// being subscribed to is therefore let go by the Add that follows.
        /// </summary>
        readonly CompositeDisposable _sources = [];
        int _running;

        public IDisposable Follow(IObservable<T>[] sources)
        {
            // Set to the full number before the first subscription. With two sources that end at
            // once it goes 2, 1, 0; counting them up one by one would reach 0 after the first and
            // leave the second unheard.
            _running = sources.Length;
            if (_running == 0)
                End();
            foreach (var source in sources)
            {
                if (IsOver)
                    break;
                _sources.Add(source.Subscribe(new Inlet<T>(Send, EndOne)));
            }
            return this;
        }

        void EndOne(Exception? error)
        {
            _running--;
            // A failure ends the merge at once, however many sources still run.
            if (error != null || _running == 0)
                End(error);
        }

        protected override void Leave() => _sources.Dispose();
    }

    sealed class Combining<TFirst, TSecond, TResult>(IObserver<TResult> to, Func<TFirst, TSecond, TResult> combine) : Outlet<TResult>(to)
    {
        readonly CompositeDisposable _sources = [];
        TFirst _first = default!;
        TSecond _second = default!;
        /// <summary>
        /// The flags tell a missing value from a default one, and a side that has ended from one
        /// that is merely silent.
        /// </summary>
        bool _hasFirst, _hasSecond, _isFirstOver, _isSecondOver;

        public IDisposable Follow(IObservable<TFirst> first, IObservable<TSecond> second)
        {
            // The first stream is subscribed to before the second, so a value that it tells at
            // once is kept until the second has one.
            _sources.Add(first.Subscribe(new Inlet<TFirst>(value =>
            {
                (_first, _hasFirst) = (value, true);
                Tell(_hasSecond, _isSecondOver);
            }, error => Finish(error, ref _isFirstOver, _isSecondOver))));
            // A failure of the first has already ended this, so the second is not subscribed to.
            if (!IsOver)
                _sources.Add(second.Subscribe(new Inlet<TSecond>(value =>
                {
                    (_second, _hasSecond) = (value, true);
                    Tell(_hasFirst, _isFirstOver);
                }, error => Finish(error, ref _isSecondOver, _isFirstOver))));
            return this;
        }

        void Tell(bool hasOther, bool isOtherOver)
        {
            if (IsOver)
                return;
            if (!hasOther)
            {
                // The other side ended without a value, so no pair can come any more. An empty
                // stream combined with one that tells 1 ends at that 1.
                if (isOtherOver)
                    End();
                return;
            }
            TResult result;
            try
            {
                // Kept apart from Send, so that an exception of the observer is not taken for one
                // of this function.
                result = combine(_first, _second);
            }
            catch (Exception error)
            {
                End(error);
                return;
            }
            Send(result);
        }

        void Finish(Exception? error, ref bool isOver, bool isOtherOver)
        {
            isOver = true;
            // One side may end while the other goes on with its last value: a single 1 combined
            // with 10 and 20 still gives both pairs.
            if (error != null || isOtherOver)
                End(error);
        }

        protected override void Leave() => _sources.Dispose();
    }

    sealed class Switching<T>(IObserver<T> to) : Link<IObservable<T>, T>(to)
    {
        readonly SerialDisposable _inner = new();
        /// <summary>
        /// Each inner stream remembers its number, and one whose number is no longer the latest is
        /// ignored, even if it still tells something.
        /// </summary>
        int _latest;
        /// <summary>
        /// Starts as true, so that an outer stream that ends without bringing any stream ends the
        /// whole.
        /// </summary>
        bool _isInnerOver = true, _isOuterOver;

        protected override void Take(IObservable<T> source)
        {
            var number = ++_latest;
            _isInnerOver = false;
            // Disposes the former inner stream before the new one is subscribed to.
            _inner.Disposable = null;
            var subscription = source.Subscribe(new Inlet<T>(value =>
            {
                if (number == _latest)
                    Send(value);
            }, error =>
            {
                if (number != _latest)
                    return;
                _isInnerOver = true;
                if (error != null || _isOuterOver)
                    End(error);
            }));
            if (number == _latest)
                _inner.Disposable = subscription;
            else
                subscription.Dispose();   // a value that came at once has brought another stream
        }

        public override void OnCompleted()
        {
            // The present inner stream may outlive the outer one; its own end then finishes the
            // whole.
            _isOuterOver = true;
            if (_isInnerOver)
                End();
        }

        protected override void Leave()
        {
            base.Leave();
            _inner.Dispose();
        }
    }
}
