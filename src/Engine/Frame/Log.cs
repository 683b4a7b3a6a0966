using System.Diagnostics;

namespace Engine;

public enum LogKind
{
    Error = 0,
    Assertion = 1,
    Warning = 2,
    Message = 3,
    Exception = 4,
}

/// <summary>One line of the log as its listeners get it. The stack is empty for plain messages.</summary>
public readonly record struct LogLine(LogKind Kind, string Text, string Stack, object? Context);

/// <summary>
/// Where every message of the game ends up. Listeners write it to the console, a file or a window;
/// any thread may log, and a listener that fails never stops the caller.
/// </summary>
public static class Log
{
    public static event Action<LogLine>? Written;

    /// <summary>The program's own file or console. Unlike listeners, it stays when the game starts anew.</summary>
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
        Sink?.Invoke(line);
        if (Written is not { } listeners) return;
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(line);
            }
            catch (Exception e)
            {
                Console.Error.WriteLine($"A log listener failed: {e.Message}");
            }
        }
    }

    internal static void Reset() => Written = null;
}
