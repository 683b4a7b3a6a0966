using System.Reactive.Disposables;
using Engine;

namespace Game.Clients;

/// <summary>Adds up all effects that freeze a guest.</summary>
public sealed class EffectSum : IFreezeEffect, IDisposable
{
    readonly ReactiveValue<float> _total = new();
    readonly List<IFreezeEffect> _effects = [];
    readonly CompositeDisposable _subscriptions = [];

    public float Value => _total.Value;

    /// <summary>Adds an effect, which counts until its stream ends.</summary>
    public void Add(IFreezeEffect effect)
    {
        _effects.Add(effect);
        _subscriptions.Add(effect.Subscribe(_ => AddUp(), () =>
        {
            _effects.Remove(effect);
            AddUp();
        }));
    }

    public IDisposable Subscribe(IObserver<float> observer) => _total.Subscribe(observer);

    public void Dispose()
    {
        _subscriptions.Dispose();
        _total.Dispose();
        _effects.Clear();
    }

    void AddUp()
    {
        var total = 0f;
        foreach (var effect in _effects)
            total += effect.Value;
        _total.Value = total;
    }
}
