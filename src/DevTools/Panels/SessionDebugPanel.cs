using System.Linq;
using Engine;
using Game.Clients;
using Game.World;
using SVCore;
using Varnholt.Tools;

namespace DevTools;

/// <summary>What the staff has to do and what each guest still wants, as entries of the <see cref="DebugPanel"/>. Players' games have none.</summary>
public static class SessionDebugPanel
{
    const string QueueCategory = "ServentaQueue";
    const string WishCategory = "Wishes ";

    /// <summary>There is one entry: who asks again gets the first.</summary>
    public static QueueEntry? QueueMessage(IReadOnlyCollection<AgentTask> tasks) =>
        Get(DebugPanel.ConstructKey(QueueCategory, QueueCategory), QueueCategory, (key, category) => new QueueEntry(key, category, tasks));

    public static WishEntry? WishMessage(Client client)
    {
        var category = WishCategory + client.View.SceneObject.Name;
        return Get(DebugPanel.ConstructKey("", category), category, (key, category) => new WishEntry(key, category, client));
    }

    /// <summary>Guests who come later may look the same.</summary>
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

    /// <summary>An entry of nine lines, however many of them say something: what stands below does not jump.</summary>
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

        protected override IEnumerable<string> Entries => Tasks.Select(static task => $"{task.Owner?.Name} -> {(task.Target as EngineObject)?.Name}");
    }

    public sealed class WishEntry(string key, DebugPanel.Category category, Client client) : Frame(key, category)
    {
        public Client Client { get; } = client;

        protected override IEnumerable<string> Entries => Client.Wishes.Select(static wish =>
            WishDebugMarks.StateMark(wish.State) + TimeFormat.FormatSecondsHundredths((float?)wish.ActiveTimer?.Remaining).PadLeft(4)
            + $" {(wish.Result is { } result ? WishDebugMarks.ResultMark(result.Outcome) : "-")} {wish.GetType().Name}");
    }
}
