using Engine;

namespace Toolkit.Tests;

/// <summary>A clean game for each test, and everything that it writes to the log.</summary>
public abstract class ToolkitTest
{
    protected readonly List<LogLine> Logged = [];

    protected ToolkitTest()
    {
        GameLoop.Reset();
        Log.Written += Logged.Add;
    }

    protected IEnumerable<string> Texts
    {
        get
        {
            foreach (var line in Logged)
                yield return line.Text;
        }
    }

    /// <summary>Bytes that the action allocates once it is warm.</summary>
    public static long AllocatedBytes(Action action) => Allocation.By(action);
}
