/*
 * Separates the calls that take any object as context and name no group from Print and Check,
 * where the caller names the group and only an engine object can be the context.
 */
using Engine;

namespace Varnholt.Tools;

/// <summary>Where <see cref="Prod"/> sends everything.</summary>
public interface __ICustomLog
{
    void Log(object? message, object? context);

    void LogWarning(object? message, object? context);

    void LogError(object? message, object? context);

    void LogException(Exception exception);

    void SetupGroup(string groupName, AlertLevel alertLevel, CheckLevel checkLevel, Color? color = null);

    void Print(AlertLevel level, string groupName, string? text, EngineObject? context = null);

    void Check(AlertLevel level, string groupName, string? text, bool result, EngineObject? context = null);
}
