using System.IO;
using System.Linq;
using DevTools;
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
/// each face, bubble, table and machine that somebody needs, and sums up which share of it lies behind what.
/// </summary>
sealed class Cover : Behaviour
{
    // World units.
    const float HeightOfFace = 2, SittingLower = 0.57f, FaceRadius = 0.42f, BodyWidth = 0.8f, OverHead = 2.75f;
    const float ShortestStep = 0.03f, LongestStep = 2, ShortestTrip = 0.3f;
    const float Outside = 0.9f;   // the depth from which on a guest stands before the door

    static readonly string[] _noFurniture =
    [
        "Waiter", "Administrator", "Fx", "/Still", "/Lamp", "/Door", "/Garland", "Shadow", "Parts/", "Effects", "Working", "Glow", "Flies",
        "Invited", "Call", "Sweat", "Joy", "/Camera",
    ];

    /// <summary>Seconds by room and pair of causes; "time" are those played.</summary>
    public static readonly Dictionary<(int Room, string Pair), double> Sums = [];

    readonly Dictionary<object, Vector3> _places = [], _starts = [];
    readonly Dictionary<FloatingHint, (uint Generation, int Side)> _sides = [];
    readonly List<Shape> _furniture = [], _bubbles = [];
    readonly List<Someone> _people = [];
    readonly List<Client> _guests = [];
    readonly List<TableViewPlacement> _taken = [], _clean = [];
    IReadOnlyList<FloatingHint> _hints = [];
    GameSession _session = null!;
    int _room;
    double _untilHints;

    /// <summary>A guest, or with none somebody of the staff.</summary>
    /// <param name="Place">What he does there, such as "desk", or who of the staff it is.</param>
    sealed record Someone(Client? Guest, string Place, Vector3 Feet, bool IsSitting, Shape Body);

    /// <summary>The file for all sums; null when nobody asks for them.</summary>
    public static string? SumsFile { get; set; }

    public static bool IsWanted => SumsFile != null;

    /// <summary>True when only a full room counts. Guests come until it is.</summary>
    public static bool IsInCrowd { get; set; }

    public void Begin(GameSession session, int room)
    {
        _session = session;
        _room = room;
        if (IsInCrowd)
            SceneObject.Add<Crowd>();
        foreach (var renderer in session.RestaurantView.SceneObject.GetAllInChildren<Renderer>())
        {
            var path = renderer.SceneObject.Path;
            var isLarge = renderer.Bounds.Size is { X: > 0.5f, Y: > 0.5f };
            if (renderer.SortingOrder != 0 || !isLarge || Array.Exists(_noFurniture, path.Contains))
                continue;
            var name = string.Join('/', path.Split('/').Skip(1).Where(static part => part is not ("Placements" or "Art")).Take(2));
            _furniture.Add(new(name, renderer, renderer.Transform.Position.Z, new Patch(WithoutMargin(renderer.Bounds), IsRound: false)));
        }
    }

    static Rect WithoutMargin(Bounds b) =>
        new(b.Center.X - b.Extents.X * 0.85f, b.Center.Y - b.Extents.Y, b.Extents.X * 1.7f, b.Extents.Y * 1.85f);

    protected override void OnUpdate()
    {
        if (_session == null || Time.Delta == 0 || _session.State != SessionState.Play || _session.IsFinished)
            return;
        _guests.Clear();
        _session.Clients.CopyClientsTo(_guests);
        if (IsInCrowd && _guests.Count < Crowd.Guests - 2)
            return;
        Add("time", Time.Delta);
        FindPeople();
        FindBubbles();
        FindWhoStandsInAnother();
        LookAtFaces();
        LookAtWishes();
        LookAtEquipment();
    }

    void Add(string pair, double seconds) => Sums[(_room, pair)] = Sums.GetValueOrDefault((_room, pair)) + seconds;

    void FindPeople()
    {
        _people.Clear();
        foreach (var guest in _guests)
        {
            var feet = guest.View.Transform.Position;
            var isWalking = Follow(guest.View, feet, "guests");
            var place = PlaceOf(guest);
            if (isWalking && place != "table")
                place = "way, " + place;
            var isSitting = place == "table" || place == "fire" && guest.CurrentWish is HeaterWarmUpWishStep;
            var foot = isSitting ? feet with { Y = feet.Y - SittingLower } : feet;
            _people.Add(new(guest, place, feet, isSitting, BodyOf(place, guest.View, foot)));
        }
        foreach (var (type, agent) in ServentaAgentView.Views)
        {
            var feet = agent.Transform.Position;
            Follow(agent, feet, $"{type}");
            _people.Add(new(null, $"{type}", feet, IsSitting: false, BodyOf($"{type}", agent, feet)));
        }
    }

    static string PlaceOf(Client guest) => guest.CurrentWish switch
    {
        null or LeaveWishStep => "leaving",
        EnterReceptionWishStep or TableRequestWishStep => "desk",
        ReceptionLeaveWishStep or GoToTableWishStep => "to table",
        ReceptionWishStep or ReceptionPayWish or TableOutWish => "paying",
        GoToToiletWishStep or ToiletUseWishStep or ToiletOutWish => "washroom",
        GoToHeaterWishStep or HeaterWarmUpWishStep or HeaterWishStep => "fire",
        GoToStallWishStep or StallOutWish or GoToBuffetWishStep or BuffetWishStep or VendingReturnWishStep or VendingWishStep => "stall",
        OrderWishStep when guest.PreviousWish is GoToStallWishStep or GoToBuffetWishStep or VendingReturnWishStep => "stall",
        _ => "table",
    };

    static Shape BodyOf(string name, object owner, Vector3 feet) => new(name, owner, feet.Z,
        new Patch(new(feet.X - 0.5f, feet.Y + 1.5f, 1, 1.1f), IsRound: true),
        new Patch(new(feet.X - BodyWidth / 2, feet.Y, BodyWidth, 1.7f), IsRound: false));

    /// <summary>Sums up how far people walk, and counts their ways from one place to another.</summary>
    /// <returns>True while this one walks.</returns>
    bool Follow(object who, Vector3 feet, string name)
    {
        var before = _places.GetValueOrDefault(who, feet);
        _places[who] = feet;
        var step = (feet - before).AsVector2().Length();
        var isWalking = step > ShortestStep;
        if (isWalking)
            _starts.TryAdd(who, before);
        else if (_starts.Remove(who, out var start)
            && NavigationGraph.Current is { } ways && (feet - start).AsVector2().Length() > ShortestTrip)
            Add($"trip {name} {ways.NearestName(start)} {ways.NearestName(feet)}", 1);
        if (step < LongestStep)   // else somebody has put him there
            Add($"walked by {name}", step);
        return isWalking;
    }

    void FindBubbles()
    {
        _bubbles.Clear();
        _untilHints -= Time.Delta;
        if (_untilHints <= 0)
        {
            _hints = Scenes.FindAll<FloatingHint>(includeInactive: true);
            _untilHints = 1;
        }
        foreach (var hint in _hints)
        {
            if (hint.IsDestroyed || !hint.SceneObject.IsActive || hint.IsCompleted)
                continue;
            var image = hint.SceneObject.GetAllInChildren<Image>()
                .Where(static i => i.IsActiveAndEnabled && i.Sprite?.Name.StartsWith("ui/bubble") == true)
                .MaxBy(static i => ((RectTransform)i.Transform).Rect.Width);
            if (image == null)
                continue;
            CountTurns(hint);
            // Bubbles are in front of the room, and each one in front of those before it.
            _bubbles.Add(new(Describe(hint), hint, -1000 - 0.001f * _bubbles.Count, new Patch(AreaOf(image), IsRound: true)));
        }
    }

    /// <summary>Where a bubble covers the room, without its tail.</summary>
    static Rect AreaOf(Image bubble)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        ((RectTransform)bubble.Transform).GetWorldCorners(corners);
        var a = CoreHub.FloatingHintManager.ScreenToWorld(corners[0]);
        var b = CoreHub.FloatingHintManager.ScreenToWorld(corners[2]);
        var all = Rect.FromCorners(Vector3.Min(a, b).AsVector2(), Vector3.Max(a, b).AsVector2());
        var tail = all.Height * 0.14f;
        return new(all.X, all.Y + tail, all.Width, all.Height - tail);
    }

    void CountTurns(FloatingHint hint)
    {
        if (hint.Get<BubbleSide>() is not { } bubble)
            return;
        var (generation, side) = _sides.GetValueOrDefault(hint);
        if (generation == hint.SpawnGeneration && side != bubble.Side)
            Add($"turns of {hint.SceneObject.Name}", 1);
        _sides[hint] = (hint.SpawnGeneration, bubble.Side);
    }

    string Describe(FloatingHint hint)
    {
        if (hint is DoubleWishBubble)
            return "wish (both)";
        if (hint is not WishBubble)
            return hint.SceneObject.Name.Replace("(Clone)", "");
        var point = CoreHub.FloatingHintManager.ScreenToWorld(hint.Transform.Position);
        var whose = _people
            .Where(static one => one.Guest != null)
            .MinBy(one => (one.Feet + new Vector3(0, OverHead, 0) - point).AsVector2().Length());
        return $"{(hint.SceneObject.Name.Contains("mini") ? "small wish" : "wish")} ({whose?.Place})";
    }

    void FindWhoStandsInAnother()
    {
        foreach (var one in _people)
            foreach (var other in _people)
                if (IsFirstOfPair(one, other) && !IsSameGroup(one.Guest, other.Guest) && IsSameSpot(one.Feet, other.Feet))
                    Add($"same spot: {one.Place} + {other.Place}", Time.Delta);

        static bool IsFirstOfPair(Someone one, Someone other) =>
            one != other && (one.Place == other.Place ? one.Feet.X < other.Feet.X : string.CompareOrdinal(one.Place, other.Place) < 0);

        static bool IsSameGroup(Client? one, Client? other) => one?.Group != null && one.Group == other?.Group;

        static bool IsSameSpot(Vector3 one, Vector3 other) =>
            Math.Abs(one.X - other.X) < BodyWidth / 2 && Math.Abs(one.Y - other.Y) < BodyWidth / 2;
    }

    void LookAtFaces()
    {
        Shape[] peopleAndBubbles = [.. _people.Select(static one => one.Body), .. _bubbles];
        Shape[] everything = [.. peopleAndBubbles, .. _furniture];
        foreach (var one in _people)
        {
            if (one.Guest?.CurrentWish is null or LeaveWishStep || one.Feet.Z > Outside)
                continue;
            var middle = one.Feet.AsVector2() + new Vector2(0, one.IsSitting ? HeightOfFace - SittingLower : HeightOfFace);
            var area = Rect.FromCorners(middle - new Vector2(FaceRadius), middle + new Vector2(FaceRadius));
            var face = new Shape($"face ({one.Place})", one.Body.Owner, one.Feet.Z, new Patch(area, IsRound: true));
            Look("faces", face, one.Place == "table" ? peopleAndBubbles : everything);
            if (!IsOnScreen(middle))
                Add($"off the screen: {one.Place}", Time.Delta);
        }
    }

    static bool IsOnScreen(Vector2 point) =>
        Camera.Main is not { } camera || camera.WorldToViewport(new(point, 0)) is { X: > 0 and < 1, Y: > 0 and < 1 };

    void LookAtWishes()
    {
        foreach (var bubble in _bubbles)
            if (bubble.Name.Contains("wish"))
                Look("bubbles", bubble, _bubbles);
    }

    void LookAtEquipment()
    {
        _session.Tables.GetTablesByOccupancy(_taken, isOccupied: true);
        _session.Tables.GetTablesByCleanState(_clean, CleanState.Clean);
        Shape[] guestsAndBubbles = [.. _people.Where(static one => one.Guest != null).Select(static one => one.Body), .. _bubbles];
        foreach (var place in _session.RestaurantView.Placements)
        {
            if (!place.IsViewInstantiated || place.ShownView?.GetInChildren<Collider>() is not { } area || !IsNeeded(place))
                continue;
            var equipment = new Shape($"{place.Code}", place, place.Transform.Position.Z, new Patch(area.Bounds, IsRound: false));
            Look(place is TableViewPlacement ? "tables" : "machines", equipment, guestsAndBubbles);
        }
    }

    bool IsNeeded(BaseViewPlacement place) => place switch
    {
        ReceptionViewPlacement { IsCheckIn: true } => IsAskedFor<TableRequestWishStep>(),
        ReceptionViewPlacement => IsAskedFor<ReceptionPayWish>(),
        TableViewPlacement table => !_taken.Contains(table) && (IsAskedFor<TableRequestWishStep>() || !_clean.Contains(table)),
        _ => _guests.Exists(static guest => guest.CurrentWish is OrderWishStep),
    };

    bool IsAskedFor<T>() where T : WishStep => _guests.Exists(static guest => guest.CurrentWish is T { State: WishStep.WishState.Process });

    /// <summary>Finds out how much of something is hidden now, and by what.</summary>
    void Look(string kind, Shape seen, IEnumerable<Shape> others)
    {
        Shape[] covers = [.. others.Where(other => other.MayHide(seen))];
        if (covers.Length == 0)
            return;
        Vector2[] points = [.. seen.Patches[0].Points];
        foreach (var cover in covers.GroupBy(static cover => cover.Name))
            if (ShareBehind(cover) is > 0 and var share)
                Add($"{seen.Name} < {cover.Key}", Time.Delta * share);
        var hidden = ShareBehind(covers);
        Add($"all {kind}", Time.Delta * hidden);
        if (hidden > 0.5)
            Add($"half hidden {kind}", Time.Delta);

        double ShareBehind(IEnumerable<Shape> some) => points.Count(point => some.Any(cover => cover.Holds(point))) / (double)points.Length;
    }

    /// <summary>Prints for each room what hides most, in seconds of a minute.</summary>
    public static void Tell()
    {
        if (SumsFile != null)
            File.WriteAllLines(SumsFile, Sums.Select(static sum => $"{sum.Key.Room}\t{sum.Key.Pair}\t{sum.Value:0.###}"));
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
