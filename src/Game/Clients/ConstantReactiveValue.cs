using System.Reactive.Disposables;
using Engine;

namespace Game.Clients;

/// <summary>A value that never changes, for code that expects one that can.</summary>
public sealed class ConstantReactiveValue<T>(T value) : IReadOnlyReactiveValue<T>
{
    public static readonly ConstantReactiveValue<T> Empty = new(default!);

    public T Value { get; } = value;

    public bool HasValue { get; } = value != null;

    public IDisposable Subscribe(IObserver<T> observer)
    {
        observer.OnNext(Value);
        return Disposable.Empty;
    }
}
