namespace Engine.Tests;

/// <summary>
/// An empty game for each test. What the engine logs is kept; a test that expects no errors can ask.
/// A test that starts asynchronous game code before its first frame calls <see cref="MainThread.Enter"/>,
/// for the test runner brings its own context along.
/// </summary>
public abstract class EngineTest : IDisposable
{
    protected EngineTest()
    {
        GameLoop.Reset();
        Log.Written += line => Logged.Add(line);
    }

    protected List<LogLine> Logged { get; } = [];

    protected IEnumerable<string> Errors
    {
        get
        {
            foreach (var line in Logged)
                if (line.Kind is LogKind.Error or LogKind.Exception or LogKind.Assertion)
                    yield return line.Text;
        }
    }

    public virtual void Dispose()
    {
        GameLoop.Reset();
        GC.SuppressFinalize(this);
    }
}
