using System.Diagnostics;
using System.Linq;

namespace Engine;

public enum LogKind
{
    Error = 0,
    Assertion = 1,
    Warning = 2,
    Message = 3,
    Exception = 4,
}

/// <summary>A line of the log as its listeners get it. The stack is empty for plain messages.</summary>
public readonly record struct LogLine(LogKind Kind, string Text, string Stack, object? Context)
{
    /// <summary>Where an exception was thrown, with file and line if they are known; empty for everything else.</summary>
    public string Place
    {
        get
        {
            if (Kind != LogKind.Exception)
                return "";
            var calls = Array.FindAll(Stack.Split('\n', StringSplitOptions.TrimEntries), static line => line.StartsWith("at "));
            // A call without a file is one of .NET's own. Where we have called it says more.
            return Array.Find(calls, static call => call.Contains(":line ")) ?? calls.FirstOrDefault("");
        }
    }
}

/// <summary>
/// Takes every message of the game. Any thread may log; listeners hear it on the main thread,
/// and one that fails never stops the caller.
/// </summary>
public static class Log
{
    public static event Action<LogLine>? Written;

    /// <summary>
    /// The program's own file or console. Unlike listeners, it stays when the game starts anew, and it is spared
    /// what comes again and again.
    /// </summary>
    public static Action<LogLine>? Sink { get; set; }

    public static void Message(object? message, object? context = null) => Write(LogKind.Message, message, "", context);

    public static void Warning(object? message, object? context = null) => Write(LogKind.Warning, message, "", context);

    public static void Error(object? message, object? context = null) =>
        Write(LogKind.Error, message, new StackTrace(1, false).ToString(), context);

    public static void Assertion(object? message, object? context = null) =>
        Write(LogKind.Assertion, message, new StackTrace(1, false).ToString(), context);

    public static void Exception(Exception exception, object? context = null) =>
        Write(LogKind.Exception, $"{exception.GetType().Name}: {exception.Message}", exception.ToString(), context);

    static void Write(LogKind kind, object? message, string stack, object? context)
    {
        var line = new LogLine(kind, message?.ToString() ?? "", stack, context);
        if (Sink is { } sink && (kind == LogKind.Message || Repeats.Tell(ref line)))
            sink(line);
        if (Written == null)
            return;
        if (MainThread.IsCurrent)
            Tell(line);
        else
            MainThread.Run(() => Tell(line));
    }

    static void Tell(LogLine line)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(Written))
        {
            try
            {
                listener(line);
            }
            catch (Exception e)
            {
                Sink?.Invoke(new(LogKind.Error, $"A log listener failed: {e.Message}", e.StackTrace ?? "", null));
            }
        }
    }

    internal static void Reset() => Written = null;
}

/// <summary>Lets a fault that comes with every frame through once, and then only the count of it: 10, 100, 1000 times.</summary>
static class Repeats
{
    const int Pause = 60, MostKnown = 500;   // frames without it, after which it is news again; lines

    static readonly Dictionary<(string Text, string Stack), (int Count, long Frame)> _known = [];

    public static bool Tell(ref LogLine line)
    {
        lock (_known)
        {
            var key = (line.Text, line.Stack);
            var (count, frame) = _known.GetValueOrDefault(key);
            count = Time.FrameCount - frame is >= 0 and <= Pause ? count + 1 : 1;
            if (_known.Count == MostKnown)
                _known.Clear();
            _known[key] = (count, Time.FrameCount);
            if (count == 1)
                return true;
            if (!IsPowerOfTen(count))
                return false;
            line = line with { Text = $"{line.Text} ({count} times by now)", Stack = "" };
            return true;
        }
    }

    static bool IsPowerOfTen(int count)
    {
        while (count % 10 == 0)
            count /= 10;
        return count == 1;
    }
}
