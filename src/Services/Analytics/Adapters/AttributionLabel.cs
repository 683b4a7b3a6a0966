using System.Reactive.Disposables;
using Engine;

namespace Services.Analytics;

/// <summary>Names the advertisement that has brought the player to the game. Observers get the present label at once.</summary>
public interface IReadOnlyAttributionLabel : IObservable<string?>
{
    /// <summary>The label; null until a service has found it out.</summary>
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

/// <summary>The label where no service looks for one.</summary>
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
