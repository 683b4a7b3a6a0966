using Engine;

namespace Varnholt.Tools;

/// <summary>
/// Logs on behalf of a place in a source file. The engine's log knows no such places, so the message is written
/// alone; any thread may call.
/// </summary>
public static class EngineDebugExtensions
{
    public static void LogError(object? message, string fileName, int lineNumber, int columnNumber) => Log.Error(message);

    public static void LogWarning(object? message, string fileName, int lineNumber, int columnNumber) => Log.Warning(message);

    public static void LogInfo(object? message, string fileName, int lineNumber, int columnNumber) => Log.Message(message);
}
