using System.Reactive.Concurrency;
using System.Reactive.Disposables;
using Observable = System.Reactive.Linq.Observable;

namespace Game.Level;

/// <summary>Brings what a stream tells at any moment into the step of the station that reacts to it.</summary>
public static class TickStreams
{
    /// <summary>
    /// Tells the values at the next tick of the scheduler, or at once without one. Does the same as ObserveOn, but allocates nothing for
    /// a value when the scheduler is a <see cref="TickScheduler"/>.
    /// </summary>
    public static IObservable<T> DeliverOn<T>(this IObservable<T> source, IScheduler? scheduler) => scheduler switch
    {
        null => source,
        TickScheduler ticks => Observable.Create<T>(observer =>
        {
            var delivery = new Delivery<T>(observer, ticks);
            delivery.Source = source.Subscribe(delivery);
            return delivery;
        }),
        _ => Observable.ObserveOn(source, scheduler),
    };

    sealed class Delivery<T> : IObserver<T>, ICancelable
    {
        readonly TickScheduler _scheduler;
        readonly Action<T> _next, _end;
        readonly SingleAssignmentDisposable _source = new();
        Exception? _error;

        public Delivery(IObserver<T> observer, TickScheduler scheduler)
        {
            _scheduler = scheduler;
            _next = observer.OnNext;
            _end = _ =>
            {
                if (_error == null)
                    observer.OnCompleted();
                else
                    observer.OnError(_error);
            };
        }

        public IDisposable Source { set => _source.Disposable = value; }

        public bool IsDisposed => _source.IsDisposed;

        public void OnNext(T value) => _scheduler.ScheduleQueueing(this, value, _next);

        // The end waits in the same queue as the values, so that it cannot overtake them.

        public void OnError(Exception error)
        {
            _error = error;
            _scheduler.ScheduleQueueing(this, default!, _end);
        }

        public void OnCompleted() => _scheduler.ScheduleQueueing(this, default!, _end);

        public void Dispose() => _source.Dispose();
    }
}
