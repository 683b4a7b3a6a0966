using System.Linq;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Varnholt.Tools.EnumExtensions;

namespace Game.Level;

/// <summary>Counts the requests of each kind. An effect is active while there is any.</summary>
public sealed class FreezeLocks : IGameplayEffects, IDisposable
{
    readonly CompositeDisposable _requests = [];
    readonly ReactiveValue<int>[] _counters = [.. EnumTools<FreezeKind>.Values.Select(static _ => new ReactiveValue<int>())];

    public bool IsActive(FreezeKind kind) => _counters[(int)kind].Value > 0;

    public IDisposable Request(FreezeKind kind)
    {
        var counter = _counters[(int)kind];
        counter.Value++;
        var request = Disposable.Create(() => counter.Value--);
        _requests.Add(request);
        return request;
    }

    public IObservable<bool> Observe(FreezeKind kind) => _counters[(int)kind].Select(static count => count > 0);

    public void Dispose() => _requests.Dispose();
}
