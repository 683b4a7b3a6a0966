using BenchmarkDotNet.Attributes;
using Varnholt.Tools.Collections;

namespace Benchmarks.Toolkit;

/// <summary>Twenty features locked by three owners each, against a dictionary with a pair as its key.</summary>
[MemoryDiagnoser]
public class MultiKeyDictionaryBenchmarks
{
    const int Features = 20;

    readonly object[] _owners = [new(), new(), new()];
    readonly Dictionary<(int, object), float> _pairs = [];
    readonly MultiKeyDictionary<int, object, float> _levels = [];

    public MultiKeyDictionaryBenchmarks()
    {
        PairsFill();
        LevelsFill();
    }

    [Benchmark]
    public void PairsFill()
    {
        for (int feature = 0; feature < Features; feature++)
            foreach (var owner in _owners)
                _pairs[(feature, owner)] = feature;
    }

    [Benchmark]
    public void LevelsFill()
    {
        for (int feature = 0; feature < Features; feature++)
            foreach (var owner in _owners)
                _levels[feature, owner] = feature;
    }

    [Benchmark]
    public float PairsRead()
    {
        float sum = 0;
        for (int feature = 0; feature < Features; feature++)
            foreach (var owner in _owners)
                sum += _pairs[(feature, owner)];
        return sum;
    }

    [Benchmark]
    public float LevelsRead()
    {
        float sum = 0;
        for (int feature = 0; feature < Features; feature++)
            foreach (var owner in _owners)
                sum += _levels[feature, owner];
        return sum;
    }

    [Benchmark]
    public float PairsWalk()
    {
        float sum = 0;
        foreach (var ((feature, _), seconds) in _pairs)
            sum += feature + seconds;
        return sum;
    }

    [Benchmark]
    public float LevelsWalk()
    {
        float sum = 0;
        foreach (var (feature, _, seconds) in _levels.GetContent())
            sum += feature + seconds;
        return sum;
    }

    /// <summary>Is a feature locked by anybody? Pairs have to be searched.</summary>
    [Benchmark]
    public bool PairsIsLocked()
    {
        foreach (var ((feature, _), _) in _pairs)
        {
            if (feature == Features - 1)
                return true;
        }
        return false;
    }

    [Benchmark]
    public bool LevelsIsLocked() => _levels.TryGetValue(Features - 1, out var locks) && locks.Count > 0;
}
