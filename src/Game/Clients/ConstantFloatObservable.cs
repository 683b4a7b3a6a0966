using System.Reactive.Disposables;

namespace Game.Clients;

/// <summary>For whoever is always as frozen as that.</summary>
public sealed class ConstantFloatObservable(float value) : IFreezeEffect
{
    public float Value { get; } = value;

    public IDisposable Subscribe(IObserver<float> observer)
    {
        observer.OnNext(Value);
        return Disposable.Empty;
    }
}
