using System.Diagnostics.CodeAnalysis;
using System.Linq;
using System.Reactive.Disposables;
using Engine;
using Varnholt.Tools.Collections;
using Varnholt.Tools.DictionaryExtensions;

namespace Varnholt.Tools;

/// <summary>
/// What the parts of the running program want a developer to see: lines of text and counters by name, in
/// categories. A developer's window lays the categories out; the lines draw themselves.
/// </summary>
public static partial class DebugPanel
{
    const string DefaultCategory = "N/A";

    public static readonly Dictionary<string, Category> Categories = [];

    /// <summary>The lines of each category in the order in which they came.</summary>
    public static readonly Dictionary<string, List<IMessage>> MessagesOutput = [];

    static readonly Dictionary<string, IMessage> _messages = [];

    static DebugPanel() => GameLoop.OnReset(static () =>
    {
        Clear();
        Categories.Clear();
        IsActive = false;
    });

    /// <summary>Whether the panel is shown.</summary>
    public static bool IsActive { get; set; }

    /// <summary>Writes a line, or changes the one that is there.</summary>
    public static Message Log(string name, object? message) => Log(name, DefaultCategory, message);

    /// <inheritdoc cref="Log(string, object?)"/>
    public static Message Log(string name, string category, object? message)
    {
        string key = ConstructKey(name, category);
        if (!_messages.TryGetValue(key, out var known) || known is not Message line)
        {
            line = new Message(key, name, AddOrGetCategory(category));
            AddMessage(key, line);
        }
        line.Text = message?.ToString() ?? "";
        return line;
    }

    /// <inheritdoc cref="Log(string, object?)"/>
    public static Message Log(string name, string category, string stackTrace, object? message) =>
        Log(name, category, $"{message}\n{stackTrace}");

    public static CounterMessage LogCounter(string name, string category, int count)
    {
        string key = ConstructKey(name, category);
        if (!_messages.TryGetValue(key, out var known) || known is not CounterMessage counter)
        {
            counter = new CounterMessage(key, name, AddOrGetCategory(category));
            AddMessage(key, counter);
        }
        counter.Count = count;
        return counter;
    }

    /// <summary>Remembers what every counter shows now, under the name of an event.</summary>
    public static void LogCounterGlobalEvent(string eventName)
    {
        foreach (string category in Categories.Keys)
            LogCounterGlobalEvent(eventName, category);
    }

    /// <summary>Remembers what the counters of one category show now, under the name of an event.</summary>
    public static void LogCounterGlobalEvent(string eventName, string category)
    {
        AddOrGetCategory(category).GlobalEvents.Add(eventName);
        if (!MessagesOutput.TryGetValue(category, out var lines))
            return;
        foreach (var counter in lines.OfType<CounterMessage>())
            counter.Snapshots[eventName] = counter.Count;
    }

    public static string ConstructKey(string name, string category) => $"{name}_{category}";

    public static Category AddOrGetCategory(string name)
    {
        if (Categories.TryGetValue(name, out var known))
            return known;
        var category = new Category { Name = name };
        Categories.Add(name, category);
        return category;
    }

    public static void AddMessage(string key, IMessage message)
    {
        _messages[key] = message;
        MessagesOutput.GetOrCreateDefault(message.Category.Name).Add(message);
    }

    public static bool TryGetMessage(string key, [NotNullWhen(true)] out IMessage? message) =>
        _messages.TryGetValue(key, out message);

    /// <summary>Removes a line.</summary>
    /// <param name="cleanupCategories">Whether the category goes with its last line.</param>
    public static void RemoveMessage(IMessage? message, bool cleanupCategories)
    {
        if (message == null)
            return;
        _messages.Remove(message.Key);
        string category = message.Category.Name;
        if (!MessagesOutput.TryGetValue(category, out var lines))
            return;
        lines.Remove(message);
        if (!cleanupCategories || lines.Count > 0)
            return;
        Categories.Remove(category);
        MessagesOutput.Remove(category);
    }

    public static void RemoveMessage(string name, string category)
    {
        if (_messages.TryGetValue(ConstructKey(name, category), out var message))
            RemoveMessage(message, cleanupCategories: false);
    }

    public static void RemoveMessages(string category)
    {
        using var found = PooledList<IMessage>.Rent();
        foreach (var message in _messages.Values)
        {
            if (message.Category.Name == category)
                found.Add(message);
        }
        foreach (var message in found)
            RemoveMessage(message, cleanupCategories: false);
    }

    /// <summary>Removes all lines of a kind, and the categories that they leave empty.</summary>
    public static void RemoveMessages<T>() where T : IMessage
    {
        foreach (var message in _messages.Values.ToArray())
        {
            if (message is T)
                RemoveMessage(message, cleanupCategories: true);
        }
    }

    /// <summary>Puts the counters with the highest count first.</summary>
    public static void ResortByNow(string category)
    {
        if (!MessagesOutput.TryGetValue(category, out var lines))
            return;
        // Other lines keep their places between the counters.
        var counters = lines.OfType<CounterMessage>()
            .OrderByDescending(counter => counter.Count)
            .ThenBy(counter => counter.Name, StringComparer.Ordinal)
            .ToArray();
        int next = 0;
        for (int i = 0; i < lines.Count; i++)
        {
            if (lines[i] is CounterMessage)
                lines[i] = counters[next++];
        }
    }

    /// <summary>Removes all lines; the categories stay.</summary>
    public static void Clear()
    {
        _messages.Clear();
        MessagesOutput.Clear();
        foreach (var category in Categories.Values)
            category.Clear();
    }

    /// <summary>Always an empty rectangle, because the window decides where a line stands.</summary>
    public static Rect GetLineRect(LabelStyle style) => default;

    /// <summary>Accepts a drawing that this panel does not show.</summary>
    public static IDisposable RegisterDummyDebugger(string category, Action draw) => Disposable.Empty;
}
