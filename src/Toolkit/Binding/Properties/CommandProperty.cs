using System.Reactive;
using System.Reactive.Disposables;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Binding;

/// <summary>
/// An event that windows and view models call each other with: a button invokes it, or an effect follows it.
/// It keeps no value, so who comes later hears nothing until the next invocation.
/// </summary>
public class CommandProperty<T> : IProperty, ICommand, IObservable<T>
{
    readonly DefaultObservers<T> _observers = new();
    Listeners<Action<bool>> _invoked;

    public virtual event Action<bool>? OnValueChanged
    {
        add => _invoked.Add(value);
        remove => _invoked.Remove(value);
    }

    public virtual string? InstanceName { get; set; }

    /// <summary>A format that is kept, but a command has no text that it could apply to.</summary>
    public virtual string FormatString { get; set; } = "";

    public void Invoke() => Invoke(default!);

    public void Invoke(T argument)
    {
        _invoked.Invoke(true);
        _observers.Invoke(in argument);
    }

    public virtual IDisposable SubscribeOnValueChanged(Action<bool> handler)
    {
        OnValueChanged += handler;
        return Disposable.Create((Command: this, Handler: handler), static s => s.Command.OnValueChanged -= s.Handler);
    }

    public virtual IDisposable Subscribe(IObserver<T> observer) => _observers.Subscribe(observer, false, default!);

    public virtual string GetFormattedString(string text) => text;

    public virtual object ToObject() => this;

    /// <summary>Whether nobody observes the command. Bound components do not count.</summary>
    public virtual bool IsEmpty() => _observers.IsEmpty();
}

public class CommandProperty : CommandProperty<Unit>;

public class CommandIntProperty : CommandProperty<int>;

public class CommandBoolProperty : CommandProperty<bool>;
