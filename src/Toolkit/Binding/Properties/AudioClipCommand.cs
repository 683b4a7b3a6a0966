using System.Reactive.Disposables;
using Engine;
using Varnholt.Tools.Rx;

namespace Binding;

/// <summary>Asks whoever observes it to play a sound. Unlike other commands it is shown once when a component binds to it.</summary>
public class AudioClipCommand : IProperty, IObservable<EventReference>
{
    readonly DefaultObservers<EventReference> _observers = new();

    public virtual event Action<bool>? OnValueChanged;

    public virtual string? InstanceName { get; set; }

    public virtual string FormatString { get; set; } = "";

    public void Invoke(EventReference clip)
    {
        OnValueChanged?.Invoke(true);
        _observers.Invoke(in clip);
    }

    public virtual IDisposable SubscribeOnValueChanged(Action<bool> handler)
    {
        OnValueChanged += handler;
        return Disposable.Create((Command: this, Handler: handler), static s => s.Command.OnValueChanged -= s.Handler);
    }

    public virtual IDisposable Subscribe(IObserver<EventReference> observer) => _observers.Subscribe(observer, false, default);

    public virtual string GetFormattedString(string text) => text;

    public virtual object ToObject() => this;

    public virtual bool IsEmpty() => false;
}
