using Newtonsoft.Json;
using SVCore;
using Varnholt.Tools.ActionExtensions;
using Varnholt.Tools.Rx;

namespace GameModels;

/// <summary>A property that tells its changes to its model.</summary>
public interface IModelProperty
{
    /// <summary>Sets the model that is told the changes. The first one stays.</summary>
    void AttachHost(BaseModel host);
}

public interface IReadOnlyProperty<out T>
{
    /// <summary>Called after every change.</summary>
    Action? OnChange { get; set; }

    T Value { get; }
}

/// <summary>
/// A value of a model. Changes are told to the model, to one plain callback, and to any number of observers, who also get the present value
/// when they subscribe.
/// </summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class Property<T>(T value) : IObservable<T>, IReadOnlyProperty<T>, IModelProperty
{
    readonly DefaultObservers<T> _observers = new();
    T _value = value;

    public Property() : this(default!) { }

    public Action? OnChange { get; set; }

    /// <summary>The model to which the property belongs. It is set when all models exist.</summary>
    public BaseModel? Host { get; set; }

    // Stored lists replace the present ones instead of being added to them. Only so the change is noticed.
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
