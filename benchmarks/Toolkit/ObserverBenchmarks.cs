using System.Reactive;
using System.Reactive.Subjects;
using BenchmarkDotNet.Attributes;
using Varnholt.Tools.Rx;

namespace Benchmarks.Toolkit;

/// <summary>What it costs to push a value to ten observers, and to let another observer come and go.</summary>
[MemoryDiagnoser]
public class ObserverBenchmarks
{
    readonly Subject<int> _subject = new();
    readonly DefaultObservers<int> _observers = new();
    readonly IObserver<int> _observer;
    long _sum;

    public ObserverBenchmarks()
    {
        _observer = Observer.Create<int>(value => _sum += value);
        for (int i = 0; i < 10; i++)
        {
            _subject.Subscribe(_observer);
            _observers.Subscribe(_observer, false, 0);
        }
    }

    [Benchmark]
    public void SubjectPush() => _subject.OnNext(1);

    [Benchmark]
    public void DefaultObserversPush() => _observers.Invoke(1);

    [Benchmark]
    public void SubjectSubscribe() => _subject.Subscribe(_observer).Dispose();

    [Benchmark]
    public void DefaultObserversSubscribe() => _observers.Subscribe(_observer, false, 0).Dispose();
}
