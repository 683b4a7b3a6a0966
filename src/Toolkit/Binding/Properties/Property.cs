using System.Reactive.Disposables;
using System.Runtime.CompilerServices;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Binding.Base;

/// <summary>
/// An observable value of a view model. A change reaches the bound components first, then the observers;
/// writing an equal value announces nothing.
/// </summary>
public class Property<T> : IProperty, IObservable<T>, IObserver<T>
{
    readonly DefaultObservers<T> _observers = new();
    Listeners<Action<bool>> _changed;
    string _formatString;
    string? _text;   // of a value type: many texts may show the same number

    /// <summary>The value that observers receive.</summary>
    protected T StoredValue;

    public Property(T startValue = default!, string formatString = "")
    {
        StoredValue = startValue;
        _formatString = formatString;
    }

    public virtual event Action<bool>? OnValueChanged
    {
        add => _changed.Add(value);
        remove => _changed.Remove(value);
    }

    public virtual string? InstanceName { get; set; }

    public virtual string FormatString
    {
        get => _formatString;
        set
        {
            _formatString = value;
            _text = null;
        }
    }

    public T Value
    {
        get => GetValue();
        set => SetValue(value, false);
    }

    public virtual T GetValue() => StoredValue;

    public virtual void SetValue(T value, bool instant)
    {
        if (!EqualityComparer<T>.Default.Equals(StoredValue, value))
            SetValueAndMarkDirty(value, instant);
    }

    /// <summary>Announces the value even when it is the same as before.</summary>
    public void SetValueAndMarkDirty(T value, bool instant)
    {
        StoredValue = value;
        ValueChanged(instant);
    }

    protected void ValueChanged(bool instant)
    {
        _text = null;
        _changed.Invoke(instant);
        _observers.Invoke(in StoredValue);
    }

    public virtual IDisposable SubscribeOnValueChanged(Action<bool> handler)
    {
        OnValueChanged += handler;
        return Disposable.Create((Property: this, Handler: handler), static s => s.Property.OnValueChanged -= s.Handler);
    }

    /// <summary>Adds an observer, which gets the present value at once.</summary>
    public virtual IDisposable Subscribe(IObserver<T> observer) => _observers.Subscribe(observer, true, in StoredValue);

    public virtual void OnNext(T value) => SetValue(value, false);

    public virtual void OnError(Exception error) => Log.Exception(error);

    public virtual void OnCompleted() { }

    public virtual string GetFormattedString(string text) =>
        string.IsNullOrEmpty(FormatString) ? text : string.Format(FormatString, text);

    public override string? ToString()
    {
        if (_text != null)
            return _text;
        var value = GetValue();
        var text = string.IsNullOrEmpty(FormatString) ? value?.ToString() : string.Format(FormatString, value);
        if (typeof(T).IsValueType)
            _text = text;
        return text;
    }

    public virtual object? ToObject() => GetValue();

    public virtual bool IsEmpty()
    {
        var value = GetValue();
        if (value is string text)
            return text.Length == 0;
        if (value is ITuple tuple)
            return HoldsNothing(tuple);
        return !Alive.Check(value);
    }

    static bool HoldsNothing(ITuple tuple)
    {
        for (int i = 0; i < tuple.Length; i++)
        {
            if (tuple[i] != null)
                return false;
        }
        return true;
    }
}
