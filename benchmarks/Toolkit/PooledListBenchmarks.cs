using BenchmarkDotNet.Attributes;
using Varnholt.Tools.Collections;

namespace Benchmarks.Toolkit;

/// <summary>A temporary list: filled, walked and thrown away.</summary>
[MemoryDiagnoser]
public class PooledListBenchmarks
{
    [Params(8, 100, 1000)]
    public int Count;

    [Benchmark(Baseline = true)]
    public long List()
    {
        var list = new List<int>();
        for (int i = 0; i < Count; i++)
            list.Add(i);
        long sum = 0;
        foreach (int item in list)
            sum += item;
        return sum;
    }

    [Benchmark]
    public long PooledList()
    {
        using var list = PooledList<int>.Rent();
        for (int i = 0; i < Count; i++)
            list.Add(i);
        long sum = 0;
        foreach (int item in list)
            sum += item;
        return sum;
    }
}
