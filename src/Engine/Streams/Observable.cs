using System.Reactive.Disposables;

namespace Engine.Streams;

/// <summary>Makes streams out of values and out of other streams. They are called as in System.Reactive, and behave so.</summary>
public static class Observable
{
    /// <summary>A stream that tells this value at once and ends.</summary>
    public static IObservable<T> Return<T>(T value) => new Single<T>(value);

    /// <summary>A stream that ends at once without a value.</summary>
    public static IObservable<T> Empty<T>() => Nothing<T>.Ended;

    /// <summary>A stream without values and without an end.</summary>
    public static IObservable<T> Never<T>() => Nothing<T>.Silent;

    /// <summary>
    /// The values of all these streams, in the order in which they come. It ends with the last of them, or with the first failure.
    /// </summary>
    public static IObservable<T> Merge<T>(params IObservable<T>[] sources) => StreamOperators.MergeAll(sources);

    sealed class Single<T>(T value) : IObservable<T>
    {
        public IDisposable Subscribe(IObserver<T> observer)
        {
            observer.OnNext(value);
            observer.OnCompleted();
            return Disposable.Empty;
        }
    }

    sealed class Nothing<T>(bool ends) : IObservable<T>
    {
        public static readonly Nothing<T> Ended = new(true);
        public static readonly Nothing<T> Silent = new(false);

        public IDisposable Subscribe(IObserver<T> observer)
        {
            if (ends)
                observer.OnCompleted();
            return Disposable.Empty;
        }
    }
}
