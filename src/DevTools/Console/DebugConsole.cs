using System.Globalization;
using System.Linq;
using System.Reflection;
using Engine;
using SVCore;

namespace DevTools;

/// <summary>
/// Runs commands by their names, and remembers what they said and what was typed. <see cref="ConsoleWindow"/> shows it on the screen.
/// Properties of models become commands by <see cref="ConsoleCommandAttribute"/> as soon as the models exist.
/// </summary>
public static class DebugConsole
{
    const int MostLines = 80;
    const int FormerCommands = 10;   // besides the one that is being added

    sealed class Command(string displayName)
    {
        public string DisplayName { get; } = displayName;
        public Action? Actions;
        public ConsoleCommandFlags Flags;
    }

    static readonly Dictionary<string, Command> _commands = [];   // by their names in small letters
    static readonly List<string> _lines = [], _history = [];
    static int _historyIndex;

    static DebugConsole() => GameLoop.Extend(Begin);

    /// <summary>Whether <see cref="Log"/> writes anything.</summary>
    public static bool Enabled { get; set; }

    /// <summary>What was typed behind the name of the command that runs.</summary>
    public static string PendingArgument { get; private set; } = "";

    public static IReadOnlyList<string> Lines => _lines;

    /// <summary>Changes with each new line, so that a window knows when to show them anew.</summary>
    public static int LogVersion { get; private set; }

    /// <summary>Whether a developer runs the game.</summary>
    public static bool IsEditor => App.IsDevelopment;

    static void Begin()
    {
        _commands.Clear();
        _lines.Clear();
        _history.Clear();
        Enabled = true;
        LogVersion = 0;
        PendingArgument = "";
        _historyIndex = 0;
        AddCommand("Clear", Clear, ConsoleCommandFlags.None);
        AddCommand("CmdList", PrintCommandList, ConsoleCommandFlags.None);
        AddCommand("Quit", static () => App.Quit(), ConsoleCommandFlags.None);
        CoreHub.Events.OnGameEngineInitialize.PostChannel.AddListener(static () =>
        {
            RegisterModelCommands();
            return true;
        }, EventSubscribeFlags.SetOrderLast);
    }

    /// <summary>Runs a line as it was typed: a name, and after a blank the argument.</summary>
    public static void Execute(string line)
    {
        line = line.Trim();
        if (line == "")
            return;
        AddToHistory(line);
        Log("> " + line);
        var blank = line.IndexOf(' ');
        var name = blank < 0 ? line : line[..blank];
        if (!_commands.TryGetValue(name.ToLowerInvariant(), out var command))
        {
            Log($"Unknown command!{Nearest.Hint(name, _commands.Values.Select(static c => c.DisplayName))}");
            return;
        }
        PendingArgument = blank < 0 ? "" : line[blank..].Trim();
        try
        {
            command.Actions?.Invoke();
        }
        catch (FormatException mistake)
        {
            Log(mistake.Message);   // what was typed was wrong
        }
        catch (Exception error)
        {
            Log($"{command.DisplayName}: {error.Message}");
            Engine.Log.Exception(error);
        }
        finally
        {
            PendingArgument = "";
        }
    }

    public static void AddCommand(string name, Action action, ConsoleCommandFlags flags)
    {
        if ((flags & ConsoleCommandFlags.Debug) != 0 && !IsEditor)
            return;
        var key = name.ToLowerInvariant();
        if (!_commands.TryGetValue(key, out var command))
        {
            command = new(name);
            _commands.Add(key, command);
        }
        command.Actions += action;
        command.Flags = flags;
    }

    public static void RemoveCommand(string name, Action action)
    {
        var key = name.ToLowerInvariant();
        if (!_commands.TryGetValue(key, out var command))
            return;
        command.Actions -= action;
        if (command.Actions == null)
            _commands.Remove(key);
    }

    /// <summary>Adds a command that changes a property to what was typed, and tells its value.</summary>
    /// <param name="path">"Model.Property"</param>
    public static void AddModelCommand(string displayName, string path, ConsoleCommandFlags flags)
    {
        if ((flags & ConsoleCommandFlags.Debug) != 0 && !IsEditor)
            return;
        if (displayName == "")
            displayName = path;
        AddCommand(displayName, () =>
        {
            if (PendingArgument != "" && !Try(() => SetModelValue(path)))
                Log($"{displayName} cant be assigned to {PendingArgument}");
            var text = "";
            Log(Try(() => TryGetModelValue(path, out text)) ? $"{displayName} is {text}" : $"{displayName} failed to be readed");
        }, ConsoleCommandFlags.None);
    }

    public static bool TryGetModelValue(string path, out string text)
    {
        text = "";
        if (!TryFind(path, out var property))
            return false;
        text = Convert.ToString(property.Value, CultureInfo.InvariantCulture) ?? "";
        return true;
    }

    /// <summary>Gives the property the pending argument, and fails when that is no such value.</summary>
    public static void SetModelValue(string path)
    {
        if (TryFind(path, out var property))
            property.Set(PendingArgument);
    }

    public static void Log(string line)
    {
        if (!Enabled || string.IsNullOrEmpty(line))
            return;
        _lines.Add(line);
        LogVersion++;
        if (_lines.Count > MostLines)
            _lines.RemoveAt(0);
    }

    public static void Clear()
    {
        LogVersion++;
        _lines.Clear();
    }

    public static void PrintCommandList()
    {
        Log("--- Cmd List ---");
        foreach (var name in _commands.Values.Where(IsListed).Select(static c => c.DisplayName).Order(StringComparer.Ordinal))
            Log(name);
        Log("--- end of Cmd List ---");

        static bool IsListed(Command command) =>
            (command.Flags & ConsoleCommandFlags.Hidden) == 0 && (IsEditor || (command.Flags & ConsoleCommandFlags.Debug) == 0);
    }

    public static void AddToHistory(string commandLine)
    {
        commandLine = commandLine.Trim();
        if (_history.Count > FormerCommands)
            _history.RemoveAt(0);
        _history.RemoveAll(line => line == commandLine);
        _history.Add(commandLine);
        _historyIndex = _history.Count;
    }

    /// <summary>Goes one line further back with each call, and stays at the first.</summary>
    public static string PreviousHistoryEntry()
    {
        _historyIndex = Math.Max(0, _historyIndex - 1);
        return _historyIndex < _history.Count ? _history[_historyIndex] : "";
    }

    /// <summary>Gives the only command that begins so, or lists all of them and gives what they have in common.</summary>
    public static string AutoComplete(string prefix)
    {
        if (string.IsNullOrEmpty(prefix))
            return prefix;
        var matches = _commands
            .Where(static c => (c.Value.Flags & ConsoleCommandFlags.Hidden) == 0)
            .Select(static c => c.Key)
            .Where(name => name.StartsWith(prefix, StringComparison.OrdinalIgnoreCase))
            .ToArray();
        if (matches.Length < 2)
            return matches.Length == 0 ? prefix : matches[0] + " ";
        Log("List:");
        var common = matches[0].Length;
        foreach (var match in matches)
        {
            Log(match);
            common = matches[0].AsSpan(0, common).CommonPrefixLength(match);
        }
        return matches[0][..common];
    }

    static void RegisterModelCommands()
    {
        foreach (var model in CoreHub.Models.AllModels)
            foreach (var member in ModelProperty.In(model.GetType()))
                if (member.GetCustomAttribute<ConsoleCommandAttribute>() is { } mark)
                    AddModelCommand(mark.Name, $"{model.GetType().Name}.{member.Name}", mark.Flags);
    }

    static bool TryFind(string path, out ModelProperty property)
    {
        if (ModelProperty.TryFind(path, out property, out var problem))
            return true;
        Log(problem);
        return false;
    }

    static bool Try(Action action) => Try(() =>
    {
        action();
        return true;
    });

    static bool Try(Func<bool> action)
    {
        try
        {
            return action();
        }
        catch (Exception)
        {
            return false;   // the caller says what has failed
        }
    }
}
