using System.Linq;
using Engine;
using Game.Clients;
using Game.World;
using SVCore;
using Varnholt.Tools;

namespace DevTools;

/// <summary>
/// Tells on the <see cref="DebugPanel"/> what the staff has to do and what each guest still wants, when a developer runs the game.
/// </summary>
public static class SessionDebugPanel
{
    const string QueueCategory = "ServentaQueue";
    const string WishCategory = "Wishes ";

    /// <summary>Gives the entry of the waiter's tasks. There is only one, and it is made with the first call.</summary>
    public static QueueEntry? QueueMessage(IReadOnlyCollection<AgentTask> tasks) =>
        Get(DebugPanel.ConstructKey(QueueCategory, QueueCategory), QueueCategory, (key, category) => new QueueEntry(key, category, tasks));

    public static WishEntry? WishMessage(Client client)
    {
        var category = WishCategory + client.View.SceneObject.Name;
        return Get(DebugPanel.ConstructKey("", category), category, (key, category) => new WishEntry(key, category, client));
    }

    /// <summary>Removes the entry of a guest who has gone, for the next one may look the same.</summary>
    public static void RemoveWishMessage(Client client)
    {
        foreach (var messages in DebugPanel.MessagesOutput.Values)
            if (messages.Find(m => m is WishEntry entry && entry.Client == client) is { } found)
            {
                DebugPanel.RemoveMessage(found, cleanupCategories: true);
                return;
            }
    }

    public static void RemoveMessage(QueueEntry? entry) => DebugPanel.RemoveMessage(entry, cleanupCategories: false);

    public static void RemoveWishMessages() => DebugPanel.RemoveMessages<WishEntry>();

    static T? Get<T>(string key, string categoryName, Func<string, DebugPanel.Category, T> make) where T : class, DebugPanel.IMessage
    {
        if (!App.IsDevelopment)
            return null;
        if (DebugPanel.TryGetMessage(key, out var known) && known is T entry)
            return entry;
        var category = DebugPanel.AddOrGetCategory(categoryName);
        entry = make(key, category);
        category.GlobalEvents.Clear();
        DebugPanel.AddMessage(key, entry);
        return entry;
    }

    /// <summary>An entry that always has nine lines, so that the entries below it stay at their places.</summary>
    public abstract class Frame(string key, DebugPanel.Category category) : DebugPanel.IMessage
    {
        public const int LineCount = 9;

        const string Dashes = "---------------------------------";

        public string Key { get; } = key;

        public DebugPanel.Category Category { get; } = category;

        public bool IsVisible => true;

        public IEnumerable<string> Lines => Entries.Concat(Enumerable.Repeat(Dashes, LineCount)).Take(LineCount);

        protected abstract IEnumerable<string> Entries { get; }

        public void Draw(DrawContext context, Rect area, LabelStyle nameStyle, LabelStyle valueStyle, bool forced)
        {
            foreach (var line in Lines)
            {
                valueStyle.Draw(context, line, area);
                area = area with { Y = area.Y - area.Height };
            }
        }
    }

    public sealed class QueueEntry(string key, DebugPanel.Category category, IReadOnlyCollection<AgentTask> tasks) : Frame(key, category)
    {
        public IReadOnlyCollection<AgentTask> Tasks { get; } = tasks;

        protected override IEnumerable<string> Entries =>
            Tasks.Select(static task => $"{task.Owner?.Name} -> {(task.Target as EngineObject)?.Name}");
    }

    public sealed class WishEntry(string key, DebugPanel.Category category, Client client) : Frame(key, category)
    {
        public Client Client { get; } = client;

        protected override IEnumerable<string> Entries => Client.Wishes.Select(static wish =>
        {
            var state = WishDebugMarks.StateMark(wish.State);
            var time = TimeFormat.FormatSecondsHundredths((float?)wish.ActiveTimer?.Remaining).PadLeft(4);
            var result = wish.Result is { } known ? WishDebugMarks.ResultMark(known.Outcome) : "-";
            return $"{state}{time} {result} {wish.GetType().Name}";
        });
    }
}
