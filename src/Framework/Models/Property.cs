using Newtonsoft.Json;
using SVCore;
using Varnholt.Tools.ActionExtensions;
using Varnholt.Tools.Rx;

namespace GameModels;

/// <summary>What <see cref="ModelsManager"/> needs of a model's property.</summary>
public interface IModelProperty
{
    /// <summary>The model that changes are reported to; the first one stays.</summary>
    void AttachHost(BaseModel host);
}

public interface IReadOnlyProperty<out T>
{
    /// <summary>Called after every change.</summary>
    Action? OnChange { get; set; }

    T Value { get; }
}

/// <summary>
/// A value of a model. A change is told to the model that holds it, to one plain callback, and to any number of
/// observers, who get the present value when they subscribe.
/// </summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class Property<T>(T value) : IObservable<T>, IReadOnlyProperty<T>, IModelProperty
{
    readonly DefaultObservers<T> _observers = new();
    T _value = value;

    public Property() : this(default!) { }

    public Action? OnChange { get; set; }

    /// <summary>The model that holds it, once all models exist.</summary>
    public BaseModel? Host { get; set; }

    // Saved lists and records come as new ones, or nobody would hear of them.
    [JsonProperty("Value", ObjectCreationHandling = ObjectCreationHandling.Replace)]
    public T Value
    {
        get => _value;
        set
        {
            if (EqualityComparer<T>.Default.Equals(_value, value))
                return;
            _value = value;
            TellHost();
            OnChange.TryCatchCall();
            _observers.Invoke(_value);
        }
    }

    public void AttachHost(BaseModel host) => Host ??= host;

    public IDisposable Subscribe(IObserver<T> observer) => _observers.Subscribe(observer, emitOnSubscribe: true, _value);

    public static implicit operator T(Property<T> property) => property._value;

    public override string? ToString() => _value?.ToString();

    void TellHost()
    {
        if (Host is not { IsInChange: false } host)
            return;
        host.IsInChange = true;
        try
        {
            host.OnChanged();
        }
        finally
        {
            host.IsInChange = false;
        }
    }
}
