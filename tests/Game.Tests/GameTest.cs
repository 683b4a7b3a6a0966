using Engine;

namespace Game.Tests;

/// <summary>A clean game for each test, and everything that it writes to the log.</summary>
public abstract class GameTest
{
    protected readonly List<string> Logged = [];
    protected readonly List<string> Errors = [];

    protected GameTest()
    {
        GameLoop.Reset();
        Log.Written += line =>
        {
            Logged.Add(line.Text);
            if (line.Kind is LogKind.Error or LogKind.Exception or LogKind.Assertion)
                Errors.Add(line.Text);
        };
    }
}
