using System.Linq;
using System.Reflection;
using Engine;
using Game.Clients;
using Game.Equipment;
using Game.Level;
using Game.World;
using SVCore;
using Varnholt.Tools.FloatingHints;

namespace Players;

/// <summary>
/// Tells how much people, bubbles and things hide each other while a level is played, and how far people walk. In each frame it looks at
/// each face, bubble, table and machine that somebody needs, and sums up which share of it lies below what.
/// </summary>
sealed class Cover : Behaviour
{
    const int FullRoom = 9;
    const float FaceUp = 2, SittingLower = 0.57f, FaceRadius = 0.42f, BodyWidth = 0.8f, Crowded = BodyWidth / 2;

    static readonly FieldInfo _wishViews = typeof(WishBubbleView).GetField("All", BindingFlags.NonPublic | BindingFlags.Static)!;
    static readonly FieldInfo _clientOfView = typeof(ClientView).GetField("_client", BindingFlags.NonPublic | BindingFlags.Instance)!;

    /// <summary>Seconds by room and pair of causes; "time" are those played.</summary>
    public static readonly Dictionary<(int Room, string Pair), double> Sums = [];

    /// <param name="Outline">Boxes and ellipses that hide what is behind them.</param>
    sealed record Shape(string Name, object Owner, float Depth, (Rect Area, bool IsRound)[] Outline);

    static readonly string[] _noThings =
    [
        "Waiter", "Administrator", "Fx", "/Still", "/Lamp", "/Door", "/Garland", "Shadow", "Parts/", "Effects", "Working", "Glow", "Flies",
        "Invited", "Call", "Sweat", "Joy",
    ];

    /// <summary>The file for all sums, from COVER=FILE; without it nobody looks.</summary>
    static readonly string? _file = Environment.GetEnvironmentVariable("COVER");

    /// <summary>
    /// True with FULL=1: the next guest comes soon when there are fewer than nine, and only what happens in such a crowd counts.
    /// </summary>
    static readonly bool _isFull = Environment.GetEnvironmentVariable("FULL") == "1";

    readonly Dictionary<object, Vector3> _places = [], _starts = [];
    readonly Dictionary<object, (uint Generation, int Side)> _sides = [];
    readonly List<(Rect Area, float Depth, string Name)> _things = [];
    readonly List<Client> _clients = [];
    readonly HashSet<Client> _seated = [];   // those who have sat at a table, and come to the desk to pay
    IReadOnlyList<FloatingHint> _hints = [];
    GameSession _session = null!;
    int _room;
    double _untilHints, _untilNext;

    public void Begin(GameSession session, int room)
    {
        (_session, _room) = (session, room);
        // What stands in the room, such as armchairs and who sits there.
        foreach (var renderer in session.RestaurantView.SceneObject.GetAllInChildren<Renderer>())
        {
            var path = renderer.SceneObject.Path;
            var isLarge = renderer.Bounds.Size is { X: > 0.5f, Y: > 0.5f };
            if (renderer.SortingOrder != 0 || !isLarge || Array.Exists(_noThings, path.Contains))
                continue;
            var name = string.Join('/', path.Split('/').Skip(1).Where(static part => part is not ("Placements" or "Art")).Take(2));
            _things.Add((Shrink(renderer.Bounds), renderer.Transform.Position.Z, name));
        }
    }

    static Rect Shrink(Bounds b) =>
        new(b.Center.X - b.Extents.X * 0.85f, b.Center.Y - b.Extents.Y, b.Extents.X * 1.7f, b.Extents.Y * 1.85f);

    public static bool IsWanted => _file != null;

    void Add(string pair, double seconds) => Sums[(_room, pair)] = Sums.GetValueOrDefault((_room, pair)) + seconds;

    protected override void OnUpdate()
    {
        if (_session == null || Time.Delta == 0 || _session.State != SessionState.Play || _session.IsFinished)
            return;
        var seconds = Time.Delta;
        _clients.Clear();
        _session.Clients.CopyClientsTo(_clients);
        _untilNext -= seconds;
        if (_isFull && _clients.Count < FullRoom && _untilNext < 0)
        {
            _session.ForceSpawnClient();
            _untilNext = 1.5;
        }
        if (_isFull && _clients.Count < FullRoom - 2)
            return;
        Add("time", seconds);
        var people = new List<(Shape Body, Vector3 Feet, Client? Guest, string Place)>();
        foreach (var wishes in (List<WishBubbleView>)_wishViews.GetValue(null)!)
        {
            if (wishes.SceneObject.GetInParents<ClientView>() is not { } view || _clientOfView.GetValue(view) is not Client client)
                continue;
            var place = PlaceOf(client);
            if (place == "table")
                _seated.Add(client);
            else if (place == "desk" && _seated.Contains(client))
                place = "paying";
            var feet = view.Transform.Position;
            var isWalking = Walk(view, feet, "walked by guests");
            if (isWalking && place != "table")
                place = "way, " + place;
            people.Add((Body(place, view, IsSitting(client, place) ? feet with { Y = feet.Y - SittingLower } : feet), feet, client, place));
        }
        foreach (var (type, agent) in ServentaAgentView.Views)
        {
            var feet = agent.Transform.Position;
            Walk(agent, feet, $"walked by {type}");
            people.Add((Body($"{type}", agent, feet), feet, null, $"{type}"));
        }
        var bubbles = FindBubbles(people);
        foreach (var (body, feet, guest, place) in people)
        {
            foreach (var other in people)
                if (other.Body.Owner != body.Owner
                    && string.CompareOrdinal(place, other.Place) <= 0 && (place != other.Place || feet.X < other.Feet.X)
                    && (guest == null || other.Guest == null || guest.Group == null || guest.Group != other.Guest.Group)
                    && Math.Abs(feet.X - other.Feet.X) < Crowded && Math.Abs(feet.Y - other.Feet.Y) < Crowded)
                    Add($"same spot: {place} + {other.Place}", seconds);
            if (guest == null || guest.CurrentWish is LeaveWishStep or null || feet.Z > 0.9f)
                continue;
            var faceUp = IsSitting(guest, place) ? FaceUp - SittingLower : FaceUp;
            var face = new Rect(feet.X - FaceRadius, feet.Y + faceUp - FaceRadius, 2 * FaceRadius, 2 * FaceRadius);
            var covers = people.Select(static p => p.Body).Concat(bubbles);
            Look($"face ({place})", face, true, feet.Z, body.Owner, covers, seconds, withThings: place != "table");
            if (!IsSeen(face))
                Add($"off the screen: {place}", seconds);
        }
        foreach (var bubble in bubbles)
            if (bubble.Name.Contains("wish"))
                Look(bubble.Name, bubble.Outline[0].Area, true, bubble.Depth, bubble.Owner, bubbles, seconds, withThings: false);
        var asks = _clients.Exists(static c => c.CurrentWish is TableRequestWishStep { State: WishStep.WishState.Process });
        var pays = _clients.Exists(static c => c.CurrentWish is ReceptionPayWish { State: WishStep.WishState.Process });
        var orders = _clients.Exists(static c => c.CurrentWish is OrderWishStep);
        var occupied = new List<TableViewPlacement>();
        _session.Tables.GetTablesByOccupancy(occupied, isOccupied: true);
        var clean = new List<TableViewPlacement>();
        _session.Tables.GetTablesByCleanState(clean, CleanState.Clean);
        foreach (var place in _session.RestaurantView.Placements)
        {
            if (!place.IsViewInstantiated || place.ShownView?.GetInChildren<Collider>() is not { } area)
                continue;
            var isNeeded = place switch
            {
                ReceptionViewPlacement desk => desk.IsCheckIn ? asks : pays,
                TableViewPlacement table => !occupied.Contains(table) && (asks || !clean.Contains(table)),
                _ => orders,
            };
            if (!isNeeded)
                continue;
            var covers = people.Where(static p => p.Guest != null).Select(static p => p.Body).Concat(bubbles);
            Look($"{place.Code}", area.Bounds, false, place.Transform.Position.Z, place, covers, seconds, withThings: false);
        }
    }

    static bool IsSeen(Rect face) =>
        Camera.Main is not { } camera || camera.WorldToViewport(new(face.Center, 0)) is { X: > 0 and < 1, Y: > 0 and < 1 };

    bool Walk(object who, Vector3 feet, string what)
    {
        var way = _places.TryGetValue(who, out var before) ? (feet - before).AsVector2().Length() : 0;
        _places[who] = feet;
        if (way > 0.03f && !_starts.ContainsKey(who))
            _starts[who] = before;
        else if (way <= 0.03f && _starts.Remove(who, out var start)
            && NavigationGraph.Current is { } ways && (feet - start).AsVector2().Length() > 0.3f)
            Add($"trip {what[10..]} {ways.NearestName(start)} {ways.NearestName(feet)}", 1);
        if (way < 2)
            Add(what, way);
        return way > 0.03f;
    }

    void Look(string victim, Rect area, bool isRound, float depth, object owner, IEnumerable<Shape> covers, double seconds, bool withThings)
    {
        const int Steps = 5;
        var all = covers.Where(c => c.Owner != owner && c.Depth < depth && Array.Exists(c.Outline, o => Overlaps(o.Area, area))).ToArray();
        var things = withThings ? _things.Where(t => t.Depth < depth && Overlaps(t.Area, area)).ToArray() : [];
        if (all.Length + things.Length == 0)
            return;
        var (points, hidden) = (0, 0);
        var by = new Dictionary<string, int>();
        for (var i = 0; i < Steps * Steps; i++)
        {
            var at = new Vector2((i % Steps + 0.5f) / Steps, (i / Steps + 0.5f) / Steps);
            if (isRound && Vector2.Distance(at, new(0.5f)) > 0.5f)
                continue;
            points++;
            var p = new Vector2(area.X + at.X * area.Width, area.Y + at.Y * area.Height);
            var shapesHere = all.Where(c => Array.Exists(c.Outline, o => Holds(o, p))).Select(static c => c.Name);
            var thingsHere = things.Where(t => Holds((t.Area, false), p)).Select(static t => t.Name);
            var names = shapesHere.Concat(thingsHere).Distinct().ToArray();
            if (names.Length > 0)
                hidden++;
            foreach (var name in names)
                by[name] = by.GetValueOrDefault(name) + 1;
        }
        foreach (var (name, count) in by)
            Add($"{victim} < {name}", seconds * count / points);
        Add($"all {KindOf(victim)}", seconds * hidden / points);
        if (hidden * 2 > points)
            Add($"half hidden {KindOf(victim)}", seconds);
    }

    static string KindOf(string victim)
    {
        if (victim.StartsWith("face"))
            return "faces";
        if (victim.Contains("wish"))
            return "bubbles";
        return victim.StartsWith("Table") ? "tables" : "machines";
    }

    static bool Overlaps(Rect a, Rect b) => a.X < b.XMax && b.X < a.XMax && a.Y < b.YMax && b.Y < a.YMax;

    static bool Holds((Rect Area, bool IsRound) shape, Vector2 p)
    {
        var at = (p - shape.Area.Center) / shape.Area.Size * 2;
        return shape.IsRound ? at.LengthSquared() <= 1 : Math.Abs(at.X) <= 1 && Math.Abs(at.Y) <= 1;
    }

    static Shape Body(string name, object owner, Vector3 feet) => new(name, owner, feet.Z,
    [
        (new(feet.X - 0.5f, feet.Y + 1.5f, 1, 1.1f), true),
        (new(feet.X - BodyWidth / 2, feet.Y, BodyWidth, 1.7f), false),
    ]);

    List<Shape> FindBubbles(List<(Shape Body, Vector3 Feet, Client? Guest, string Place)> people)
    {
        var found = new List<Shape>();
        var manager = CoreHub.FloatingHintManager;
        var order = 0;
        Span<Vector3> corners = stackalloc Vector3[4];
        _untilHints -= Time.Delta;
        if (_untilHints <= 0)
            (_hints, _untilHints) = (Scenes.FindAll<FloatingHint>(includeInactive: true), 1);
        foreach (var hint in _hints)
        {
            if (hint.IsDestroyed || !hint.SceneObject.IsActive || hint.IsCompleted)
                continue;
            var image = hint.SceneObject.GetAllInChildren<Image>()
                .Where(static i => i.IsActiveAndEnabled && i.Sprite?.Name.StartsWith("ui/bubble") == true)
                .MaxBy(static i => ((RectTransform)i.Transform).Rect.Width);
            if (image == null)
                continue;
            ((RectTransform)image.Transform).GetWorldCorners(corners);
            var (a, b) = (manager.ScreenToWorld(corners[0]), manager.ScreenToWorld(corners[2]));
            var (min, max) = (Vector3.Min(a, b).AsVector2(), Vector3.Max(a, b).AsVector2());
            var tail = (max.Y - min.Y) * 0.14f;
            var area = new Rect(min.X, min.Y + tail, max.X - min.X, max.Y - min.Y - tail);
            var point = manager.ScreenToWorld(hint.Transform.Position);
            if (hint.Get<BubbleSide>() is { } bubble)
            {
                var (spawned, before) = _sides.GetValueOrDefault(hint);
                if (spawned == hint.SpawnGeneration && before != bubble.Side)
                    Add($"turns of {hint.SceneObject.Name}", 1);
                _sides[hint] = (hint.SpawnGeneration, bubble.Side);
            }
            var whose = people.Where(p => p.Guest != null).MinBy(p => (p.Feet + new Vector3(0, 2.75f, 0) - point).AsVector2().Length());
            var kind = hint switch
            {
                WishBubble => $"{(hint.SceneObject.Name.Contains("mini") ? "small wish" : "wish")} ({whose.Place})",
                DoubleWishBubble => "wish (both)",
                _ => hint.SceneObject.Name.Replace("(Clone)", ""),
            };
            found.Add(new(kind, hint, -1000 - 0.001f * order++, [(area, true)]));
        }
        return found;
    }

    static bool IsSitting(Client client, string place) => place == "table" || place == "fire" && client.CurrentWish is HeaterWarmUpWishStep;

    static string PlaceOf(Client client) => client.CurrentWish switch
    {
        null or LeaveWishStep => "leaving",
        EnterReceptionWishStep or ReceptionWishStep or TableRequestWishStep => "desk",
        ReceptionLeaveWishStep or GoToTableWishStep => "to table",
        ReceptionPayWish or TableOutWish => "paying",
        GoToToiletWishStep or ToiletUseWishStep or ToiletOutWish => "washroom",
        GoToHeaterWishStep or HeaterWarmUpWishStep or HeaterWishStep => "fire",
        GoToStallWishStep or StallOutWish or GoToBuffetWishStep or BuffetWishStep or VendingReturnWishStep or VendingWishStep => "stall",
        OrderWishStep when client.PreviousWish is GoToStallWishStep or GoToBuffetWishStep or VendingReturnWishStep => "stall",
        _ => "table",
    };

    /// <summary>Prints for each room what hides most, in seconds of a minute.</summary>
    public static void Tell()
    {
        if (_file != null)
            System.IO.File.WriteAllLines(_file, Sums.Select(static sum => $"{sum.Key.Room}\t{sum.Key.Pair}\t{sum.Value:0.###}"));
        foreach (var room in Sums.GroupBy(static sum => sum.Key.Room).OrderBy(static room => room.Key))
        {
            var minutes = room.First(static sum => sum.Key.Pair == "time").Value / 60;
            Console.WriteLine($"ROOM {room.Key}: {minutes:0} minutes");
            foreach (var ((_, pair), sum) in room.OrderByDescending(static sum => sum.Value))
                if (sum / minutes > 0.1 && !pair.StartsWith("trip"))
                    Console.WriteLine($"  {sum / minutes,6:0.00}  {pair}");
        }
    }
}
