using System.Reactive.Subjects;
using Engine;
using Game.Models;
using Game.Ui;

namespace Game.Tests.Models;

public sealed class ToolTests : GameTest
{
    [Fact]
    public void A_gate_lets_one_operation_run_at_a_time()
    {
        var (shared, strict) = (new TypedAsyncTaskGate<int>(AsyncTaskGate.Mode.ReturnExisting), new AsyncTaskGate(AsyncTaskGate.Mode.Exception));
        Assert.Equal("No task", Assert.Throws<InvalidOperationException>(() => { _ = shared.CurrentTask; }).Message);
        var (work, begun) = (new TaskCompletionSource<int>(), 0);
        Task<int> Begin()
        {
            begun++;
            return work.Task;
        }
        var first = shared.Run(Begin);
        Assert.Same(first, shared.Run(Begin));
        var other = new TaskCompletionSource();
        strict.Run(() => other.Task);
        Assert.Equal("No simultaneous tasks allowed. TypedAsyncTaskGate`1", Assert.Throws<InvalidOperationException>(strict.ThrowIfBusy).Message);
        work.SetResult(7);
        other.SetResult();
        Assert.Equal((7, 1, false), (first.Result, begun, shared.IsBusy || strict.IsBusy));

        Assert.True(strict.Run(static () => throw new InvalidOperationException("broken")).IsFaulted);
        Assert.False(strict.IsBusy);
    }

    [Fact]
    public void A_collection_begins_its_stream_with_what_is_in_it()
    {
        var (list, all, removals) = (new ObservableCollectionStream<string>(), new List<string>(), new List<string>());
        list.Items.Add("a");
        list.Subscribe(change => all.Add($"{change.Kind} {change.Item}"));
        list.Subscribe(System.Reactive.Observer.Create<CollectionChange<string>>(change => removals.Add(change.Item)), CollectionChangeKind.Remove);
        list.Items.Add("b");
        list.Items[0] = "c";
        list.Items.Remove("b");
        Assert.Equal(["Add a", "Add b", "Replace c"], all);
        Assert.Equal(["b"], removals);
    }

    [Theory]
    [InlineData(1, "1 | 1r 2 | 2r 3 | 3r")]
    [InlineData(0, "1 2 3 | 1r | 2r | 3r")]
    public void Work_on_a_stream_is_limited(int maximum, string expected)
    {
        var (source, results) = (new Subject<int>(), new Subject<string>());
        var log = new List<string>();
        results.Subscribe(log.Add);
        var select = new Slow(source, results, maximum, log);
        using var running = select.Run();
        foreach (var value in (int[])[1, 2, 3])
            source.OnNext(value);
        for (var i = 1; i <= 3; i++)
        {
            log.Add("|");
            select.Work[i].SetResult($"{i}r");
        }
        Assert.Equal(expected, string.Join(' ', log));
    }

    sealed class Slow(IObservable<int> source, IObserver<string> observer, long maximum, List<string> log)
        : AsyncSelectObserver<int, string>(source, observer, maximum)
    {
        public readonly Dictionary<int, TaskCompletionSource<string>> Work = [];

        protected override Task<string> SelectAsync(int value)
        {
            log.Add($"{value}");
            return (Work[value] = new()).Task;
        }
    }

    [Theory]
    [InlineData(-5, "00:00", "")]
    [InlineData(0.5f, "00:01", "1 min")]
    [InlineData(61, "01:01", "2 min")]
    [InlineData(3599, "59:59", "1 h ")]
    [InlineData(3599.5f, "1 h", "1 h ")]
    [InlineData(5400, "1 h 30 min", "1 h 30 min")]
    [InlineData(36001, "11 h", "10 h 1 min")]
    [InlineData(86340.5f, "24 h", "24 h ")]
    [InlineData(86400, "1 d", "1 d")]
    [InlineData(90000, "2 d", "2 d")]
    [InlineData(1e7f, "99 d", "99 d")]
    public void A_countdown_never_shows_less_than_is_left(float seconds, string clock, string words)
    {
        Texts.Select("en");
        Assert.Equal((clock, words), (Read(TimeLeftFormatter.FormatClock(seconds)), Read(TimeLeftFormatter.FormatDuration(seconds))));

        static string Read(string text) => text.Replace('\u00a0', ' ');   // numbers stay with their unit
    }
}
