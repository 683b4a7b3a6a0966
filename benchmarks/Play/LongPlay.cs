using System.Globalization;
using System.Linq;
using System.Reflection;
using Engine;
using Game.Models;
using SVCore;

namespace Benchmarks.Play;

/// <summary>
/// Lets the game play itself in its window and tells once a minute what that takes. It is the program that players start,
/// with its threads, its sound and its own way to keep memory small.
/// </summary>
sealed class LongPlay : Behaviour
{
    const int Compared = 10;   // minutes at either end

    static readonly List<double[]> _minutes = [];

    readonly List<double> _frames = [];   // milliseconds
    readonly List<double> _calls = [];
    int _length;
    double _last, _end;
    TimeSpan _worked;

    /// <param name="switches">Further ones for the game, such as a seed.</param>
    public static void Run(int minutes, string[] switches)
    {
        string[] all = ["--open", $"long-play#{minutes}", "--size", "1280x720", .. switches];
        Assembly.Load("restaurant").EntryPoint!.Invoke(null, [all]);
        var compared = Math.Min(Compared, _minutes.Count / 2);
        if (compared == 0)
            return;
        Tell($"first {compared} minutes", Middle(_minutes[..compared]));
        Tell($"last {compared} minutes", Middle(_minutes[^compared..]));
    }

    [DrawnAs("long-play")]
    static void Show(string minutes)
    {
        Drawables.Open("career");
        new SceneObject("Long play").Add<LongPlay>()._length = int.Parse(minutes, CultureInfo.InvariantCulture);
    }

    protected internal override void OnUpdate()
    {
        if (!Time.IsLive || !StatesManager.GameStarted)
            return;
        if (_end == 0)
            Begin();
        _frames.Add((Time.BootSeconds - _last) * 1000);
        _last = Time.BootSeconds;
        _calls.Add(Graphics.Calls);
        if (Time.BootSeconds < _end)
            return;
        _minutes.Add(Measure());
        Tell($"minute {_minutes.Count} ({CoreHub.Models.Get<ProgressModel>().Current.Value})", _minutes[^1]);
        if (_minutes.Count == _length)
            App.Quit();
        Begin();
    }

    void Begin()
    {
        _frames.Clear();
        _calls.Clear();
        _last = Time.BootSeconds;
        (_end, _worked) = (_last + 60, Environment.CpuUsage.TotalTime);
    }

    double[] Measure()
    {
        var work = (Environment.CpuUsage.TotalTime - _worked).TotalMilliseconds / _frames.Count;
        _frames.Sort();
        return [Environment.WorkingSet >> 20, GC.GetTotalMemory(forceFullCollection: false) >> 20,
            _frames[_frames.Count / 2], _frames[_frames.Count * 95 / 100], _frames[^1], work, Middle(_calls)];
    }

    static double[] Middle(List<double[]> minutes) => [.. minutes[0].Select((_, i) => Middle(minutes.Select(m => m[i])))];

    static double Middle(IEnumerable<double> values) => values.Order().ElementAt(values.Count() / 2);

    static void Tell(string time, double[] m) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
        $"{time}: {m[0]} MB, {m[1]} MB of it objects; "
        + $"frames {m[2]:0.0} ms, one in twenty {m[3]:0.0}, longest {m[4]:0}, work {m[5]:0.0}; {m[6]} draw calls"));
}
