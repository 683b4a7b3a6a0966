using System.Linq;
using Engine;

namespace Framework.Tests;

/// <summary>An empty game for each test, everything that it writes to the log, and a root for those that need one.</summary>
public abstract class FrameworkTest : IDisposable
{
    protected readonly List<LogLine> Logged = [];

    protected FrameworkTest()
    {
        GameLoop.Reset();
        Screen.SetSize(1280, 720);
        MainThread.Enter();
        Screen.SetSize(1280, 720);
        Log.Written += Logged.Add;
    }

    protected IEnumerable<string> Errors =>
        Logged.Where(l => l.Kind is LogKind.Error or LogKind.Exception or LogKind.Assertion).Select(l => l.Text);

    /// <summary>Runs frames of a sixtieth of a second.</summary>
    protected static void PlayFrames(int frames)
    {
        for (var i = 0; i < frames; i++)
            GameLoop.Tick(1 / 60.0);
    }

    /// <summary>Bytes that the action allocates once it is warm.</summary>
    protected static long AllocatedBytes(Action action) => Allocation.By(action);

    public virtual void Dispose()
    {
        GameLoop.Reset();
        GC.SuppressFinalize(this);
    }
}
