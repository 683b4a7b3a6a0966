using System.Diagnostics;
using System.Linq;

namespace Benchmarks.Drawing;

/// <summary>What the same piece of work took again and again. The median is not moved by one hiccup of the machine.</summary>
sealed class Times
{
    readonly List<double> _passed = [], _worked = [];
    long _bytes;

    /// <summary>Milliseconds.</summary>
    public double Middle => MiddleOf(_passed);

    /// <summary>Milliseconds that all processors together spent on it: nearly the same on a busy machine as on an idle one.</summary>
    public double Work => MiddleOf(_worked);

    /// <summary>Each piece of this work beside the one of the other that was done in the same turn.</summary>
    public double MiddleShareOf(Times other) => MiddleOf(_passed.Zip(other._passed, static (own, others) => own / others));

    public void Add(Action work)
    {
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        var worked = Environment.CpuUsage.TotalTime;
        var start = Stopwatch.GetTimestamp();
        work();
        _passed.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        _worked.Add((Environment.CpuUsage.TotalTime - worked).TotalMilliseconds);
        _bytes += GC.GetAllocatedBytesForCurrentThread() - allocated;
    }

    public void Clear()
    {
        _passed.Clear();
        _worked.Clear();
        _bytes = 0;
    }

    public override string ToString() => $"{Middle,12:0.000}   {Work,17:0.000}   {_bytes / _passed.Count,15}";

    static double MiddleOf(IEnumerable<double> values)
    {
        var sorted = values.Order().ToArray();
        return sorted[sorted.Length / 2];
    }
}
