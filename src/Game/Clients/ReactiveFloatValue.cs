using Engine;

namespace Game.Clients;

/// <summary>A freeze effect whose strength its owner sets.</summary>
public sealed class ReactiveFloatValue : IFreezeEffect, IDisposable
{
    readonly ReactiveValue<float> _value = new();

    public float Value => _value.Value;

    public void Set(float value) => _value.Value = value;

    public IDisposable Subscribe(IObserver<float> observer) => _value.Subscribe(observer);

    public void Dispose() => _value.Dispose();
}
