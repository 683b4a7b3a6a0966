using System.Reactive.Disposables;
using Engine;

namespace Services.Analytics;

/// <summary>By which advertisement the player has come. Observers get the present one at once.</summary>
public interface IReadOnlyAttributionLabel : IObservable<string?>
{
    /// <summary>None until somebody has found out.</summary>
    string? Value { get; }
}

public sealed class AttributionLabel : IReadOnlyAttributionLabel
{
    readonly Emitter<string?> _changed = new();

    public string? Value
    {
        get;
        set
        {
            field = value;
            _changed.OnNext(value);
        }
    }

    public IDisposable Subscribe(IObserver<string?> observer)
    {
        observer.OnNext(Value);
        return _changed.Subscribe(observer);
    }
}

/// <summary>When nobody finds out.</summary>
public sealed class EmptyAttributionLabel : IReadOnlyAttributionLabel
{
    public static readonly EmptyAttributionLabel Instance = new();

    public string Value => "";

    public IDisposable Subscribe(IObserver<string?> observer)
    {
        observer.OnNext(Value);
        return Disposable.Empty;
    }
}

public interface IAttributionProvider
{
    IReadOnlyAttributionLabel AttributionLabel { get; }
}
