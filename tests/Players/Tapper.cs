using System.Linq;
using DevTools;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;
using SVCore;

namespace Players;

/// <summary>
/// Taps on guests, staff and equipment at random while somebody plays, and tells how many of these taps get no answer: not even the click
/// that every touched thing makes.
/// </summary>
sealed class Tapper : Behaviour
{
    const double SecondsBetweenTaps = 2, SecondsOfTap = 0.2, SecondsToServe = 8;
    const string Click = "event:/UI/Click";

    /// <summary>Taps by what was tapped, and how many of them got no answer.</summary>
    public static readonly SortedDictionary<string, (int Taps, int Unheard)> Sums = [];

    readonly List<Client> _clients = [];
    readonly List<PointerHit> _above = [];
    GameSession _session = null!;
    Person _person = null!;
    System.Random _chance = null!;
    double _wait = SecondsBetweenTaps;
    string? _tapped;
    bool _isHeard;

    /// <summary>The guest who was tapped before it was his turn. Until he is served, nobody else taps.</summary>
    Client? _early;

    /// <summary>The guest whom the administrator has asked last.</summary>
    string? _asked;
    IDisposable? _requests;

    public static bool IsWanted { get; set; }

    public void Begin(GameSession session, Person person, int seed)
    {
        _session = session;
        _person = person;
        _chance = new(seed);
        _requests = session.Events.OnTableRequest.AddListener(request => { _asked = request.ClientId; });
    }

    public static void Add(string what, int taps, int unheard)
    {
        var sum = Sums.GetValueOrDefault(what);
        Sums[what] = (sum.Taps + taps, sum.Unheard + unheard);
    }

    protected override void OnUpdate()
    {
        if (_person == null || Time.Delta == 0 || _session.State != SessionState.Play || _session.IsFinished)
            return;
        _wait -= Time.Delta;
        if (_tapped != null)
            Listen();
        else if (_early != null)
            Watch(_early);
        else if (_wait <= 0)
            TapSomething();
    }

    void Listen()
    {
        _isHeard |= SoundSystem.CountPlaying(Click) > 0;
        if (_wait > 0)
            return;
        Add(_tapped!, 1, _isHeard ? 0 : 1);
        _tapped = null;
        _wait = _early == null ? SecondsBetweenTaps : SecondsToServe;
        _person.Enabled = _early == null;
    }

    /// <summary>Finds out whether the guest is served without another tap.</summary>
    void Watch(Client guest)
    {
        var hasPaid = guest.Wishes.Any(static wish => wish is ReceptionPayWish { Result: not null });
        var isServed = !guest.IsAlive() || _asked == guest.Id || hasPaid;
        if (!isServed && _wait > 0)
            return;
        Add("(served after an early tap)", 1, isServed ? 0 : 1);
        _early = null;
        _person.Enabled = true;
        _wait = SecondsBetweenTaps;
    }

    void TapSomething()
    {
        _person.Enabled = false;   // so that nothing but this tap is heard
        if (_wait > -SecondsOfTap || SoundSystem.CountPlaying(Click) > 0)
            return;
        _clients.Clear();
        _session.Clients.CopyClientsTo(_clients);
        var (what, area) = Choose();
        var point = area.Center + new Vector2(_chance.NextSingle() - 0.5f, _chance.NextSingle() - 0.5f) * 0.6f * area.Size;
        var place = Camera.Main!.WorldToScreen(new(point, 0));
        var onScreen = new Vector2(place.X, place.Y);
        if (IsHidden(onScreen))
            return;
        _tapped = what;
        _isHeard = false;
        _wait = SecondsOfTap;
        Hand.Click(onScreen);
    }

    /// <summary>True where the interface lies over the room. Bubbles belong to those over whom they hang.</summary>
    bool IsHidden(Vector2 point)
    {
        if (point.X < 0 || point.Y < 0 || point.X >= Screen.Width || point.Y >= Screen.Height)
            return true;
        EventSystem.Current?.RaycastAll(new() { Position = point }, _above);
        return _above.Exists(static hit => hit.Object?.GetInParents<FloatingHint>() == null);
    }

    (string What, Rect Area) Choose()
    {
        var staff = ServentaAgentView.Views;
        BaseViewPlacement[] equipment = [.. _session.RestaurantView.Placements.Where(static one => one.IsViewInstantiated)];
        var chosen = _chance.Next(_clients.Count * 2 + staff.Count + equipment.Length);
        if (chosen < _clients.Count * 2)
        {
            var guest = _clients[chosen / 2];
            var what = Describe(guest);
            if (what is "guest on his way to the desk" or "guest on his way to pay" && IsNext(guest))
                _early = guest;
            return (what, BodyAt(guest.Transform.Position));
        }
        chosen -= _clients.Count * 2;
        if (chosen < staff.Count)
            return ((AgentType)chosen == AgentType.Admin ? "Vera" : "Leo", BodyAt(staff[(AgentType)chosen].Transform.Position));
        var thing = equipment[chosen - staff.Count];
        return (thing is TableViewPlacement ? "table" : "machine or desk", thing.ShownView!.GetInChildren<Collider>()!.Bounds);
    }

    static Rect BodyAt(Vector3 feet) => Rect.FromCorners(new(feet.X - 0.5f, feet.Y), new(feet.X + 0.5f, feet.Y + 2.4f));

    /// <summary>True when nobody stands at the desk or walks there before him.</summary>
    bool IsNext(Client guest) => _clients.TrueForAll(other => other == guest || !IsAtDesk(other.CurrentWish));

    static bool IsAtDesk(WishStep? wish) => wish is EnterReceptionWishStep or ReceptionWishStep or TableRequestWishStep or ReceptionPayWish;

    string Describe(Client guest) => guest.CurrentWish switch
    {
        EnterReceptionWishStep => "guest on his way to the desk",
        ReceptionWishStep => "guest on his way to pay",
        TableRequestWishStep { Result: null } => IsFirst(guest) ? "first in line for a table" : "later in line for a table",
        ReceptionPayWish { Result: null } => "guest who wants to pay",
        GoToTableWishStep => "guest on his way to a table",
        HeaterWarmUpWishStep { Result: not null } => "guest who warms up",
        OrderWishStep { Result: null } => "guest with an order",
        { IsAuxiliary: false, Result: null } => "guest in another line",
        TableIdleWishStep => "guest who sits",
        _ => "guest who goes on or leaves",
    };

    bool IsFirst(Client guest)
    {
        var desk = _session.RestaurantView.Placements.OfType<ReceptionViewPlacement>().First(static desk => desk.IsCheckIn);
        var front = desk.GetLineCoordinates(0).Position;
        return _clients
            .Where(static one => one.CurrentWish is TableRequestWishStep)
            .MinBy(one => Vector3.DistanceSquared(one.Transform.Position, front)) == guest;
    }

    /// <summary>Prints the sums of all who have tapped.</summary>
    public static void Tell()
    {
        foreach (var (what, (taps, unheard)) in Sums)
            Tell(what, taps, unheard);
        var all = Sums.Where(static sum => !sum.Key.StartsWith('(')).Select(static sum => sum.Value).ToArray();
        if (all.Length > 0)
            Tell("all", all.Sum(static sum => sum.Taps), all.Sum(static sum => sum.Unheard));

        static void Tell(string what, int taps, int unheard) =>
            Console.WriteLine($"{what,-36} {taps,6} {unheard,5} {(double)unheard / taps,7:0.0%}");
    }

    protected override void OnDestroy() => _requests?.Dispose();
}
