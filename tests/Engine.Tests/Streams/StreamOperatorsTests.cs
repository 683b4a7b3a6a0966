using System.Linq;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Engine.Streams;
using Observable = System.Reactive.Linq.Observable;
using Ours = Engine.Streams.Observable;

namespace Engine.Tests;

public sealed class StreamOperatorsTests
{
    /// <summary>Most tell their last value at once, as the values of models do.</summary>
    sealed class Sources(int seed)
    {
        public readonly SubjectBase<int> A = seed % 3 == 0 ? new Subject<int>() : new BehaviorSubject<int>(seed % 5 + 1);
        public readonly SubjectBase<int> B = seed % 4 == 0 ? new Subject<int>() : new BehaviorSubject<int>(seed % 7 + 1);
        public readonly Subject<IObservable<int>> Streams = new();
    }

    /// <summary>An operator of ours, and the one of System.Reactive that it stands for.</summary>
    static readonly Dictionary<string, (Func<Sources, IObservable<int>> Ours, Func<Sources, IObservable<int>> Known)> _operators = new()
    {
        ["Select"] = (s => StreamOperators.Select(s.A, Half), s => Observable.Select(s.A, Half)),
        ["Where"] = (s => StreamOperators.Where(s.A, static v => Half(v) > 0), s => Observable.Where(s.A, static v => Half(v) > 0)),
        ["DistinctUntilChanged"] = (s => StreamOperators.DistinctUntilChanged(s.A), s => Observable.DistinctUntilChanged(s.A)),
        ["Skip"] = (s => StreamOperators.Skip(s.A, 2), s => Observable.Skip(s.A, 2)),
        ["Take"] = (s => StreamOperators.Take(s.A, 2), s => Observable.Take(s.A, 2)),
        ["StartWith"] = (s => StreamOperators.StartWith(s.A, 9), s => Observable.StartWith(s.A, 9)),
        ["StartWith and Take"] = (s => StreamOperators.Take(StreamOperators.StartWith(s.A, 9), 1), s => Observable.Take(Observable.StartWith(s.A, 9), 1)),
        ["Merge"] = (s => StreamOperators.Merge(s.A, s.B), s => Observable.Merge(s.A, s.B)),
        ["Merge of many"] = (s => Ours.Merge(s.A, Ours.Never<int>(), s.B), s => Observable.Merge(s.A, Observable.Never<int>(), s.B)),
        ["Merge of values"] = (s => Ours.Merge(Ours.Return(1), Ours.Empty<int>(), s.B), s => Observable.Merge(Observable.Return(1), Observable.Empty<int>(), s.B)),
        ["Merge of none"] = (_ => Ours.Merge<int>(), _ => Observable.Merge<int>()),
        ["CombineLatest"] = (s => StreamOperators.CombineLatest(s.A, s.B, static (a, b) => Half(a) * 10 + b), s => Observable.CombineLatest(s.A, s.B, static (a, b) => Half(a) * 10 + b)),
        ["Switch"] = (s => StreamOperators.Switch(s.Streams), s => Observable.Switch(s.Streams)),
    };

    public static IEnumerable<object[]> Names => _operators.Keys.Select(static name => new object[] { name });

    static int Half(int value) => value == 7 ? throw new InvalidOperationException("7") : value / 2;

    /// <summary>Whatever happens, in any order: values, ends and failures of the sources, an observer that throws, changes a source or leaves while it is told a value.</summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void An_operator_tells_the_same_as_that_of_the_library(string name)
    {
        var (ours, known) = _operators[name];
        for (var seed = 0; seed < 3000; seed++)
            Assert.Equal(Play(known, seed), Play(ours, seed));
    }

    static string Play(Func<Sources, IObservable<int>> make, int seed)
    {
        var random = new System.Random(seed);
        var reaction = random.Next(6);
        // The library swallows what is thrown while somebody subscribes.
        var (sources, told) = (new Sources(reaction == 2 ? 0 : seed), new List<string>());
        IDisposable? subscription = null;
        subscription = make(sources).Subscribe(value =>
        {
            told.Add($"{value}");
            if (told.Count != 3)
                return;
            if (reaction == 0)
                subscription?.Dispose();
            else if (reaction == 1)
                sources.A.OnNext(5);
            else if (reaction == 2)
                throw new FormatException();
            else if (reaction == 3)
                sources.A.OnCompleted();
        }, error => told.Add(error.Message), () => told.Add("end"));
        for (var act = 0; act < 12; act++)
        {
            var (kind, value) = (random.Next(20), random.Next(1, 8));
            try
            {
                if (kind < 8)
                    sources.A.OnNext(value);
                else if (kind < 14)
                    sources.B.OnNext(value);
                else if (kind < 16)
                    sources.Streams.OnNext(value < 3 ? sources.A : value < 6 ? sources.B : Observable.Return(value));
                else if (kind == 16)
                    sources.A.OnCompleted();
                else if (kind == 17)
                    sources.B.OnCompleted();
                else if (kind == 18)
                    sources.Streams.OnCompleted();
                else if (value == 1)
                    sources.B.OnError(new("broken"));
            }
            catch (FormatException)
            {
                told.Add("thrown");
            }
            told.Add($"({(sources.A.HasObservers ? "A" : "")}{(sources.B.HasObservers ? "B" : "")})");
        }
        return string.Join(' ', told);
    }
}
