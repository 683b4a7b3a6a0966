using BenchmarkDotNet.Attributes;
using Binding;
using Core.Bindings.Components;
using Engine;

namespace Benchmarks.Toolkit;

/// <summary>A number that a thousand components follow, against calling each of them by hand.</summary>
[MemoryDiagnoser]
public class BindingBenchmarks
{
    const int Followers = 1000;

    sealed class Model : BaseBindingBehaviourTarget
    {
        public readonly IntProperty Coins = new();
        public readonly IntProperty Gems = new();
    }

    sealed class Counter : BaseBinding<IntProperty>
    {
        public int Shown { get; set; }

        protected override void OnValueUpdated(bool instant) => Shown = TypedProperty!.Value;
    }

    readonly Model _model;
    readonly Counter[] _counters = new Counter[Followers];
    readonly Text[] _texts = new Text[Followers];
    int _number = 100_000;

    public BindingBenchmarks()
    {
        var window = new SceneObject("Window", null, typeof(RectTransform));
        window.SetActive(false);
        _model = window.Add<Model>();
        for (int i = 0; i < Followers; i++)
        {
            var row = new SceneObject("Row", window.Transform, typeof(RectTransform));
            _counters[i] = row.Add<Counter>();
            _counters[i].Path = nameof(Model.Coins);
            _texts[i] = row.Add<Text>();
            row.Add<TextBinding>().Path = nameof(Model.Gems);
        }
        window.SetActive(true);
    }

    [Benchmark(Baseline = true)]
    public void Direct()
    {
        int number = ++_number;
        foreach (var counter in _counters)
            counter.Shown = number;
    }

    [Benchmark]
    public void Bound() => _model.Coins.Value = ++_number;

    [Benchmark]
    public void DirectTexts()
    {
        string text = (++_number).ToString();
        foreach (var shown in _texts)
            shown.Content = text;
    }

    [Benchmark]
    public void BoundTexts() => _model.Gems.Value = ++_number;
}
