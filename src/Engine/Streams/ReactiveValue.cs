using System.Reactive;

namespace Engine;

/// <summary>A value that others can follow but not set.</summary>
public interface IReadOnlyReactiveValue<out T> : IObservable<T>
{
    T Value { get; }
}

/// <summary>A value that tells its observers the present one at once, and then every change.</summary>
public sealed class ReactiveValue<T>(T value, IEqualityComparer<T>? comparer = null) : IReadOnlyReactiveValue<T>, IChanging, IDisposable
{
    readonly Emitter<T> _changes = new();
    readonly IEqualityComparer<T> _comparer = comparer ?? EqualityComparer<T>.Default;
    Emitter<Unit>? _changed;
    T _value = value;

    public ReactiveValue() : this(default!) { }

    public T Value
    {
        get => _value;
        set
        {
            if (!_comparer.Equals(_value, value))
                SetAndNotify(value);
        }
    }

    /// <summary>Tells the observers even if nothing changed.</summary>
    public void SetAndNotify(T value)
    {
        _value = value;
        _changes.Push(ref _value);
        _changed?.OnNext(Unit.Default);
    }

    /// <summary>The changes without the present value.</summary>
    public IObservable<T> Changes => _changes;

    IObservable<Unit> IChanging.Changed => _changed ??= new();

    public IDisposable Subscribe(IObserver<T> observer)
    {
        var subscription = _changes.Subscribe(observer);
        observer.OnNext(_value);
        return subscription;
    }

    /// <summary>Ends the stream; the value stays readable.</summary>
    public void Dispose()
    {
        _changes.OnCompleted();
        _changed?.OnCompleted();
    }

    public override string ToString() => _value?.ToString() ?? "";
}
