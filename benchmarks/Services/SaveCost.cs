using System.Diagnostics;
using System.IO;
using System.Runtime.InteropServices;
using System.Threading;
using Engine;
using Services.Storage;
using SVCore;

namespace Benchmarks.Services;

/// <summary>What saving takes from the frame of a player who owns everything. The rest of the work happens on other threads.</summary>
static class SaveCost
{
    sealed class Root : UpdateNode
    {
        public StorageNode Storage { get; private set; } = null!;

        protected override void OnConstruct()
        {
            Storage = new(Container, [typeof(SaveCost).Assembly]);
            AddNode(Storage);
        }
    }

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("restaurant-benchmark-").FullName;
        GameLoop.Reset();
        DataFolders.Player = folder;
        var root = new Root();
        Play(NodeLifecycle.RunAsync(root));
        Play(root.Storage.InitializeAsync());
        var player = root.Storage.Get<PlayerRecord>();

        Measure("one change", 20_000, () => player.Lives.Value++);
        Measure("frame that takes one record", 300, () => GameLoop.Tick(0.25), () => player.Lives.Value++);
        Measure("save of everything", 300, () => root.Storage.SaveAll().Forget());
        Play(root.Storage.SaveAll());
        Console.WriteLine($"the file has {new FileInfo(root.Storage.CatalogPath).Length / 1024} KB");
        Play(root.SetActiveAsync(false));
        Directory.Delete(folder, recursive: true);
    }

    static void Measure(string what, int times, Action action, Action? prepare = null)
    {
        var taken = new double[times];
        for (var i = -1; i < times; i++)
        {
            prepare?.Invoke();
            var start = WorkedMilliseconds();
            action();
            if (i >= 0)
                taken[i] = WorkedMilliseconds() - start;
            if (times > 1000)
                continue;
            GameLoop.Tick(0.001);
            Thread.Sleep(5);   // the other threads have their time between two saves, as in the game
        }
        Array.Sort(taken);
        Console.WriteLine($"{what,-30} median {taken[times / 2]:0.0000} ms, "
            + $"99 of 100 below {taken[times * 99 / 100]:0.000} ms, worst {taken[^1]:0.000} ms");
    }

    /// <summary>
    /// How long this thread has worked, where the system tells that: then other programs that are busy do not count. Elsewhere it is the
    /// time that has passed.
    /// </summary>
    public static unsafe double WorkedMilliseconds()
    {
        if (!OperatingSystem.IsLinux())
            return Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency;
        var time = stackalloc nint[2];   // seconds, nanoseconds
        _ = clock_gettime(ThreadTime, time);
        return time[0] * 1000.0 + time[1] / 1e6;
    }

    const int ThreadTime = 3;

    [DllImport("libc")]
    static extern unsafe int clock_gettime(int clock, nint* time);

    static void Play(Task task)
    {
        while (!task.IsCompleted)
        {
            GameLoop.Tick(1 / 60.0);
            Thread.Sleep(1);
        }
        task.GetAwaiter().GetResult();
    }
}
