/*
 * Gives the program one log that can be called from anywhere. The first use of Instance creates a
 * __DefaultLog under a lock; later calls reuse it until the game loop's reset clears the field,
 * and the next use then creates a new one. Log, LogWarning and LogError add a tag with
 * ConstructOutput, while Print and Check pass their text on as it is.
 */
using System.Threading;
using Engine;

namespace Varnholt.Tools;

/// <summary>The log of the whole program: named groups of messages, each with its own level.</summary>
[LogIgnore(true)]
public static class Prod
{
    static readonly Lock _creation = new();
    static __ICustomLog? _internalInstance;

    static Prod() => GameLoop.OnReset(static () => _internalInstance = null);

    public static __ICustomLog Instance => _internalInstance ?? Create();

    /// <summary>The message with a tag in front: the context itself when it is text, else the name of its type.</summary>
    public static string ConstructOutput(object? message, object? context)
    {
        // A null message becomes empty text, so it gets past the null check in __DefaultLog.
        if (context == null)
            return $"{message}";
        string? tag = context as string ?? context.GetType().FullName;
        return $"[{tag}] {message}";
    }

    public static void Log(object? message, object? context = null) =>
        Instance.Log(ConstructOutput(message, context), context);

    public static void LogWarning(object? message, object? context = null) =>
        Instance.LogWarning(ConstructOutput(message, context), context);

    public static void LogError(object? message, object? context = null) =>
        Instance.LogError(ConstructOutput(message, context), context);

    public static void LogException(Exception exception) => Instance.LogException(exception);

    public static void SetupGroup(string groupName, AlertLevel alertLevel, CheckLevel checkLevel, Color? color = null) =>
        Instance.SetupGroup(groupName, alertLevel, checkLevel, color);

    public static void Print(AlertLevel level, string groupName, string? text, EngineObject? context = null) =>
        Instance.Print(level, groupName, text, context);

    public static void Check(AlertLevel level, string groupName, string? text, bool result, EngineObject? context = null) =>
        Instance.Check(level, groupName, text, result, context);

    static __ICustomLog Create()
    {
        lock (_creation)
        {
            // Another thread may have created the log while this one waited for the lock.
            if (_internalInstance != null)
                return _internalInstance;
            // The log is stored only after Initialize, so other threads do not get one that is not
            // yet tied to the game's end. Its constructor must not log through Prod: the field is
            // still null, so that would lead back here without end.
            var log = new __DefaultLog();
            log.Initialize();
            _internalInstance = log;
            return log;
        }
    }
}
