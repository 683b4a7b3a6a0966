using Engine;
using Game.Config;
using Game.Level;
using Game.Startup;
using SVCore;
using Varnholt.Tools;

namespace DevTools;

/// <summary>
/// Draws the entries of the <see cref="DebugPanel"/> over the game, from top to bottom and then in the next column, and adds those of the
/// running level.
/// </summary>
public sealed class DebugMonitor : Behaviour
{
    const float Line = 20, Column = 400, Margin = 12, Top = 90;   // pixels

    static readonly Color _ground = new(0.1f, 0.05f, 0.15f, 0.72f);

    readonly LabelStyle _title = new() { TextColor = new(1, 0.85f, 0.4f, 1) };
    readonly LabelStyle _name = new(), _value = new();
    GameEvents? _followed;
    SessionDebugPanel.QueueEntry? _queue;

    protected override void OnEnable() => Graphics.Overlay += Draw;

    protected override void OnDisable() => Graphics.Overlay -= Draw;

    protected override void OnUpdate()
    {
        if (_followed == null && StartState.Running?.Events is { } events)
        {
            _followed = events;
            Follow(events);
        }
        if (DebugPanel.IsActive)
            CoreHub.Input.ShowLockHolders();
    }

    void Follow(GameEvents events)
    {
        events.OnSessionStart.AddListener(SessionDebugPanel.RemoveWishMessages, EventSubscribeFlags.SetOrderFirst);
        events.OnClientSpawned.AddListener(spawn => { SessionDebugPanel.WishMessage(spawn.Client); });
        events.OnClientDestroyed.AddListener(gone => SessionDebugPanel.RemoveWishMessage(gone.Client));
        events.OnServentaQueueChanged.AddListener(change =>
        {
            if (change.Agent != AgentType.Waiter || _queue?.Tasks == change.Queue)
                return;
            SessionDebugPanel.RemoveMessage(_queue);
            _queue = SessionDebugPanel.QueueMessage(change.Queue);
        });
    }

    void Draw(DrawContext context)
    {
        if (!DebugPanel.IsActive)
            return;
        var place = new Rect(Margin, Screen.Height - Top, Column - Margin, Line);
        foreach (var (name, messages) in DebugPanel.MessagesOutput)
        {
            if (messages.Count == 0)
                continue;
            _title.Draw(context, name, Take(context, ref place, 1));
            var category = DebugPanel.Categories[name];
            if (category.HaveTitle && messages.Exists(static m => m is DebugPanel.CounterMessage))
                category.PrintTitle(context, Take(context, ref place, 1), _name);
            foreach (var message in messages)
            {
                if (!message.IsVisible)
                    continue;
                var lines = message is SessionDebugPanel.Frame ? SessionDebugPanel.Frame.LineCount : 1;
                message.Draw(context, Take(context, ref place, lines), _name, _value, forced: false);
            }
        }
    }

    /// <summary>Takes so many lines, all in one column, and gives the first of them.</summary>
    static Rect Take(DrawContext context, ref Rect place, int lines)
    {
        if (place.Y - (lines - 1) * Line < Margin)
            place = place with { X = place.X + Column, Y = Screen.Height - Top };
        var first = place;
        context.Fill(new Rect(first.X - Margin / 2, first.Y - (lines - 1) * Line, Column - Margin / 2, lines * Line), _ground);
        place = place with { Y = place.Y - lines * Line };
        return first;
    }
}
