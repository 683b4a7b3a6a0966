/*
 * Passes messages straight to the engine's log, without the groups and levels that Prod applies.
 * The public methods are Conditional, so the compiler drops a call when the calling code is built
 * without DEBUG; an argument must therefore do no work that a release needs. The format variants
 * build their message in Text, and the one that takes a LogKind goes through HELPER_GameLog and
 * __DefaultLog to find the engine's method.
 */
using System.Diagnostics;
using System.Globalization;
using Engine;

namespace Varnholt.Tools;

/// <summary>
/// The log for development only: in a release build the calls are gone together with what computes their
/// arguments.
/// </summary>
public static class Dev
{
    const string Development = "DEBUG";

    /// <summary>
    /// Engine.Log is written in full because Log alone would mean this class's own methods.
    /// </summary>
    [Conditional(Development)]
    public static void Log(object? message) => Engine.Log.Message(message);

    [Conditional(Development)]
    public static void Log(object? message, EngineObject? context) => Engine.Log.Message(message, context);

    [Conditional(Development)]
    public static void LogFormat(string format, params object?[] arguments) => Engine.Log.Message(Text(format, arguments));

    [Conditional(Development)]
    public static void LogFormat(EngineObject? context, string format, params object?[] arguments) =>
        Engine.Log.Message(Text(format, arguments), context);

    /// <summary>
    /// The kind is first turned into an AlertLevel, which has fewer cases: Assertion and Exception
    /// both end in Engine.Log.Error, and a kind that ToAlertLevel does not list ends as an ordinary
    /// message.
    /// </summary>
    [Conditional(Development)]
    public static void LogFormat(LogKind kind, EngineObject? context, string format, params object?[] arguments) =>
        __DefaultLog.SendMessageToEngineLog(HELPER_GameLog.ToAlertLevel(kind), Text(format, arguments), context);

    [Conditional(Development)]
    public static void LogWarning(object? message) => Engine.Log.Warning(message);

    [Conditional(Development)]
    public static void LogWarning(object? message, EngineObject? context) => Engine.Log.Warning(message, context);

    [Conditional(Development)]
    public static void LogWarningFormat(string format, params object?[] arguments) =>
        Engine.Log.Warning(Text(format, arguments));

    [Conditional(Development)]
    public static void LogWarningFormat(EngineObject? context, string format, params object?[] arguments) =>
        Engine.Log.Warning(Text(format, arguments), context);

    [Conditional(Development)]
    public static void LogError(object? message) => Engine.Log.Error(message);

    [Conditional(Development)]
    public static void LogError(object? message, EngineObject? context) => Engine.Log.Error(message, context);

    [Conditional(Development)]
    public static void LogErrorFormat(string format, params object?[] arguments) => Engine.Log.Error(Text(format, arguments));

    [Conditional(Development)]
    public static void LogErrorFormat(EngineObject? context, string format, params object?[] arguments) =>
        Engine.Log.Error(Text(format, arguments), context);

    [Conditional(Development)]
    public static void LogAssertion(object? message) => Engine.Log.Assertion(message);

    [Conditional(Development)]
    public static void LogAssertion(object? message, EngineObject? context) => Engine.Log.Assertion(message, context);

    /// <summary>
    /// Keeps the engine's own kind for assertions, whereas LogFormat with LogKind.Assertion writes
    /// an error.
    /// </summary>
    [Conditional(Development)]
    public static void LogAssertionFormat(string format, params object?[] arguments) =>
        Engine.Log.Assertion(Text(format, arguments));

    [Conditional(Development)]
    public static void LogAssertionFormat(EngineObject? context, string format, params object?[] arguments) =>
        Engine.Log.Assertion(Text(format, arguments), context);

    /// <summary>
    /// The invariant culture gives the same text on every machine: 1.5 keeps its point where the
    /// system would write a comma. Literal braces in the format must be doubled, and a placeholder
    /// without an argument throws a FormatException.
    /// </summary>
    static string Text(string format, object?[] arguments) =>
        string.Format(CultureInfo.InvariantCulture, format, arguments);
}
