/*
 * Filters messages by group and writes the rest to the engine's log. Print and Check fetch the
 * settings with Group, ask IsWritten and end in SendMessageToEngineLog; Log, LogWarning and
 * LogError reach Print through PrintObject, under the group Hostlog. Exceptions, delimiters and
 * the list of group states skip the filter. The constructor writes the opening lines, and Close,
 * which Initialize ties to the end of the game, the last ones.
 */
using System.Collections.Concurrent;
using System.Globalization;
using Engine;

namespace Varnholt.Tools;

/// <summary>
/// Keeps the named groups, drops what a group does not want, and hands the rest to the engine's log with the
/// group's name in front. Any thread may log.
/// </summary>
[LogIgnore(false)]
public sealed class __DefaultLog : __ICustomLog
{
    const string SystemGroup = "System";
    const string EngineGroup = "Hostlog";

    static readonly string _defaultHexColor = Color.Black.ToString();

    readonly ConcurrentDictionary<string, LogGroupSettings> _groupList = new(StringComparer.OrdinalIgnoreCase);

    public __DefaultLog()
    {
        SetupGroup("Singleton", AlertLevel.Warning, CheckLevel.Any, Color.Black);
        SetupGroup(SystemGroup, AlertLevel.Notify, CheckLevel.Any, Color.Black);
        SetupGroup(EngineGroup, AlertLevel.Notify, CheckLevel.Any, new Color(0, 0.4f, 0.6f));

        Print(AlertLevel.Notify, SystemGroup, "Log started: " + Now());
        Print(AlertLevel.Notify, SystemGroup, "Launch params: " + Environment.CommandLine);
        AddTextDelimiter();
    }

    /// <summary>Sees to it that the log is closed once when the game ends.</summary>
    public void Initialize()
    {
        // Removing first means that a second call still leaves one subscription; removing a
        // handler that is not there does nothing.
        App.Quitting -= Close;
        App.Quitting += Close;
    }

    public void Close()
    {
        AddTextDelimiter();
        Print(AlertLevel.Notify, SystemGroup, "Log ended: " + Now());
    }

    public void Log(object? message, object? context) => PrintObject(AlertLevel.Notify, message, context);

    public void LogWarning(object? message, object? context) => PrintObject(AlertLevel.Warning, message, context);

    public void LogError(object? message, object? context) => PrintObject(AlertLevel.Error, message, context);

    /// <summary>Exceptions are written whatever the groups say.</summary>
    public void LogException(Exception exception) => Engine.Log.Exception(exception);

    public void SetupGroup(string groupName, AlertLevel alertLevel, CheckLevel checkLevel, Color? color = null)
    {
        // The settings are changed in place, so whoever already holds them sees the new levels.
        // Leaving out the colour sets black, even if the group had another.
        var group = Group(groupName);
        group.AlertLevel = alertLevel;
        group.CheckLevel = checkLevel;
        group.HexColor = color?.ToString() ?? _defaultHexColor;
    }

    public void Print(AlertLevel level, string groupName, string? text, EngineObject? context = null)
    {
        if (IsWritten(Group(groupName), level))
            SendMessageToEngineLog(level, $"{groupName}> {text}", context);
    }

    public void Check(AlertLevel level, string groupName, string? text, bool result, EngineObject? context = null)
    {
        var group = Group(groupName);
        // Both tests must pass. In a group Shop at Warning and Fail, an Error check of "stock"
        // writes "Shop> stock...FAIL" when the result is false, and nothing when it is true.
        if (IsWritten(group, level) && IsWritten(group, result))
            SendMessageToEngineLog(level, $"{groupName}> {text}{(result ? "...OK" : "...FAIL")}", context);
    }

    /// <summary>The settings of a group, whatever the case of its name; a new one is made on first use.</summary>
    public LogGroupSettings Group(string name) =>
        _groupList.TryGetValue(name, out var group) ? group : RegisterGroup(name.ToLowerInvariant(), silent: true);

    public LogGroupSettings RegisterGroup(string name, bool silent)
    {
        // Threads that ask for the same new name at once get the same stored object. It starts
        // with the defaults of LogGroupSettings: messages from Notify up, and failed checks only.
        var group = _groupList.GetOrAdd(name, static _ => new LogGroupSettings());
        if (!silent)
            Print(AlertLevel.Warning, SystemGroup, $"New group '{name}' registered.");
        return group;
    }

    public void AddTextDelimiter() => SendMessageToEngineLog(AlertLevel.Notify, new string('-', 60), null);

    public void ShowGroupStates()
    {
        SendMessageToEngineLog(AlertLevel.Notify, "Group states:", null);
        foreach (var (name, group) in _groupList)
        {
            // Values are padded on the left to their width; a longer name is not cut but pushes
            // the rest along.
            string line = $"Group:'{name,20}'       Alert:{group.AlertLevel,10}       Check:{group.CheckLevel,10}";
            SendMessageToEngineLog(AlertLevel.Notify, line, null);
        }
    }

    /// <summary>
    /// The words must be in lower case: "warning" matches, while "Warning" gives Silence, as
    /// unknown words do.
    /// </summary>
    public AlertLevel GetAlertByName(string text) => text switch
    {
        "notify" => AlertLevel.Notify,
        "warning" => AlertLevel.Warning,
        "error" => AlertLevel.Error,
        "fatalerror" => AlertLevel.FatalError,
        _ => AlertLevel.Silence,
    };

    public CheckLevel GetCheckByName(string text) => text switch
    {
        "any" => CheckLevel.Any,
        "success" => CheckLevel.Success,
        "fail" => CheckLevel.Fail,
        _ => CheckLevel.Silence,
    };

    /// <summary>
    /// Nothing is filtered here, so callers test the group first if it should count. FatalError is
    /// written as an error, and Notify and Silence as ordinary messages.
    /// </summary>
    public static void SendMessageToEngineLog(AlertLevel level, string text, EngineObject? context)
    {
        switch (level)
        {
            case AlertLevel.Warning:
                Engine.Log.Warning(text, context);
                break;
            case AlertLevel.Error or AlertLevel.FatalError:
                Engine.Log.Error(text, context);
                break;
            default:
                Engine.Log.Message(text, context);
                break;
        }
    }

    void PrintObject(AlertLevel level, object? message, object? context)
    {
        // Only an engine object goes on as context. A text context becomes null here, but Prod has
        // already put it into the message as its tag.
        ArgumentNullException.ThrowIfNull(message);
        Print(level, EngineGroup, message.ToString(), context as EngineObject);
    }

    /// <summary>
    /// A group at Warning (1) passes Error (2) and drops Notify (0). Silence needs its own test,
    /// since a message of level Silence would otherwise pass with 4 &gt;= 4.
    /// </summary>
    static bool IsWritten(LogGroupSettings group, AlertLevel level) =>
        group.AlertLevel != AlertLevel.Silence && level >= group.AlertLevel;

    static bool IsWritten(LogGroupSettings group, bool result) => group.CheckLevel switch
    {
        CheckLevel.Any => true,
        CheckLevel.Success => result,
        CheckLevel.Fail => !result,
        _ => false,
    };

    static string Now() => Engine.Calendar.Now.ToString("G", CultureInfo.InvariantCulture);
}
