/*
 * Maps the engine's message kinds to alert levels, and alert and check levels to printed labels,
 * by plain switches in which a value without a case of its own falls to Silence.
 */
using Engine;

namespace Varnholt.Tools;

/// <summary>Turns the engine's kinds of message into levels, and levels into labels of equal width.</summary>
public static class HELPER_GameLog
{
    /// <summary>
    /// Exceptions rank above errors: a group at FatalError lets the first through and drops the
    /// second.
    /// </summary>
    public static AlertLevel ToAlertLevel(LogKind kind) => kind switch
    {
        LogKind.Error or LogKind.Assertion => AlertLevel.Error,
        LogKind.Warning => AlertLevel.Warning,
        LogKind.Message => AlertLevel.Notify,
        LogKind.Exception => AlertLevel.FatalError,
        _ => AlertLevel.Silence,
    };

    public static string GetName(AlertLevel level) => level switch
    {
        AlertLevel.Notify => "[Notify]    : ",
        AlertLevel.Warning => "[Warning]   : ",
        AlertLevel.Error => "[Error]     : ",
        AlertLevel.FatalError => "[FatalError]: ",
        _ => "[Silence]   : ",
    };

    public static string GetName(CheckLevel level) => level switch
    {
        CheckLevel.Any => "<Any>",
        CheckLevel.Success => "<Success>",
        CheckLevel.Fail => "<Fail>",
        _ => "<Silence>",
    };
}
