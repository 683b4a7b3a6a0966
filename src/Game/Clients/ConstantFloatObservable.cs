using System.Reactive.Disposables;

namespace Game.Clients;

/// <summary>A freeze effect whose strength never changes.</summary>
public sealed class ConstantFloatObservable(float value) : IFreezeEffect
{
    public float Value { get; } = value;

    public IDisposable Subscribe(IObserver<float> observer)
    {
        observer.OnNext(Value);
        return Disposable.Empty;
    }
}
