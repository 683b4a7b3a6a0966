using System.Collections;
using System.Linq;
using Engine;
using Game.Clients;
using SVCore;

namespace Game.World;

/// <summary>
/// The café as a player will see it: guests come, order, eat, pay and go, and the staff looks after them. It shows what pictures,
/// figures and sounds can do; the rules of the game will lead the people otherwise.
/// </summary>
public sealed class LivelyCafe : Behaviour
{
    internal const string Waffle = "items/waffle-2", Coffee = "items/coffee-2";
    const int MostGuests = 12, MostWaiting = 3;
    const float LineGap = 1.1f;

    static readonly string[] _looks = ["Girl1", "Man1", "Girl2", "OldMan1", "Teenager1", "Girl5", "Man3", "Girl3", "Teenager2", "Man5", "OldMan2", "Girl4", "Man2", "Man4"];

    readonly List<LivelyMachine> _machines = [];
    Animator _administrator = null!;
    Transform _world = null!, _lineStart = null!, _desk = null!;
    Vector2 _fittedTo;

    internal List<LivelyGuest> Guests { get; } = [];
    internal List<LivelyGuest> Line { get; } = [];
    internal List<LivelyTable> Tables { get; } = [];
    internal LivelyHints Hints { get; private set; } = null!;
    internal Vector3 Door { get; private set; }
    internal Vector3 WaiterStart { get; private set; }
    internal Vector3 CleanerPoint { get; private set; }

    internal LivelyMachine MachineFor(string product) => _machines.Find(m => m.Product == product)!;

    internal Vector3 PlaceInLine(int index)
    {
        var place = _lineStart.Position + _lineStart.Right * (index * LineGap);
        return place with { Z = place.Y };
    }

    protected override void OnStart()
    {
        NavigationGraph.Current = Assets.Load<NavigationGraph>("worlds/cafe-ways");
        _world = Transform.Find("Cafe/cafe")!;
        Hints = SceneObject.Find("Hints")!.Add<LivelyHints>();
        Hints.Interface = Transform.Find("Interface")!;
        (Door, WaiterStart) = (_world.Find("ClientsSpawnPoint")!.Position, _world.Find("WaiterStart")!.Position);
        foreach (var name in (string[])["TableDouble1", "TableDouble2", "TableSingle1", "TableSingle2"])
            Tables.Add(Equipment(name).Add<LivelyTable>());
        AddMachine("CoffeeMachine", Coffee, "event:/Equipment/Coffee", 3.5f);
        AddMachine("WaffleMachine", Waffle, "event:/Equipment/Waffle", 4.5f);
        CleanerPoint = Equipment("CleanerStorage").Find("WaiterPoint")!.Transform.Position;
        _desk = _world.Find("Placements/Reception/AnchorEffects")!;
        _lineStart = Equipment("Reception").Find("LineStart")!.Transform;

        _administrator = Add("administrator", _world.Find("AdminStart")!.Position).GetInChildren<Animator>()!;
        var waiter = Add("waiter", WaiterStart).Add<LivelyWaiter>();
        waiter.Cafe = this;
        Fill();
        Run(KeepDesk());
        Run(Invite());
    }

    SceneObject Equipment(string placement) => _world.Find("Placements/" + placement)!.SceneObject.GetInChildren<Animator>()!.SceneObject;

    void AddMachine(string placement, string product, string sound, float period)
    {
        var machine = Equipment(placement).Add<LivelyMachine>();
        (machine.Product, machine.Sound, machine.Period, machine.Hints) = (product, sound, period, Hints);
        _machines.Add(machine);
    }

    SceneObject Add(string person, Vector3 place)
    {
        var body = Assets.Template("templates/people/" + person)!.Copy(Transform, active: false);
        // Here a Stroller leads them all, and nobody else.
        foreach (var part in body.GetAllInChildren<Behaviour>(includeInactive: true).ToArray())
            if (part is ClientView or ClientAnimator or WishBubbleView or ThinkBubbleView or NavigationAgent or WalkerAI)
                part.DestroyNow();
        body.Transform.Position = place;
        body.SetActive(true);
        return body;
    }

    /// <summary>The doors have been open for a while.</summary>
    void Fill()
    {
        foreach (var seat in Tables.SelectMany(t => t.Seats))
        {
            var guest = AddGuest();
            (guest.Seat, seat.Guest) = (seat, guest);
            guest.Leads = seat == seat.Table.Seats[0];
            guest.Begin(isSeated: true);
        }
    }

    LivelyGuest AddGuest()
    {
        var free = _looks.Except(Guests.Select(g => g.Look)).ToArray();
        var look = Guests.Count < 6 ? free[0] : free[Engine.Random.Range(0, free.Length)];
        var guest = Add(look, Door).Add<LivelyGuest>();
        (guest.Cafe, guest.Look) = (this, look);
        Guests.Add(guest);
        return guest;
    }

    IEnumerator Invite()
    {
        while (true)
        {
            var isPair = !Line.Exists(g => g.Companion != null) && Engine.Random.Value < 0.6f;
            if (Guests.Count + (isPair ? 2 : 1) <= MostGuests && Line.Count(g => !g.WantsToPay) < MostWaiting)
            {
                var first = AddGuest();
                first.Begin(isSeated: false);
                if (isPair)
                {
                    yield return Pause.Seconds(0.7);
                    var second = AddGuest();
                    (first.Companion, second.Leads) = (second, false);
                    second.Begin(isSeated: false);
                }
            }
            yield return Pause.Seconds(Engine.Random.Range(1f, 2.5f));
        }
    }

    /// <summary>The administrator serves whoever can be served, from the head of the line.</summary>
    IEnumerator KeepDesk()
    {
        while (true)
        {
            yield return Pause.Seconds(0.2);
            _administrator.SetFloat("Random1", Engine.Random.Value);
            _administrator.SetFloat("Random2", Engine.Random.Value);
            foreach (var guest in Line)
            {
                if (!guest.Leads || !guest.IsAtPlace || guest.IsDone || guest.Waited < 1.5f)
                    continue;
                if (guest.WantsToPay)
                {
                    _administrator.SetTrigger("ReceivePayment");
                    guest.HasPaid = true;
                    Hints.ShowIncome(_desk.Position, 10);
                    break;
                }
                var size = guest.Companion == null ? 1 : 2;
                if (guest.Companion is { IsAtPlace: false } || FindTable(size) is not { } table)
                    continue;
                _administrator.SetTrigger("GiveTable");
                Sounds.Play("event:/Restaurant/ReceptionRequest");
                Give(guest, table.Seats[0]);
                if (guest.Companion != null)
                    Give(guest.Companion, table.Seats[1]);
                break;
            }
        }
    }

    LivelyTable? FindTable(int size) => Tables.Find(t => t.IsFree && t.Seats.Length == size) ?? Tables.Find(t => t.IsFree && t.Seats.Length > size);

    static void Give(LivelyGuest guest, LivelySeat seat) => (guest.Seat, seat.Guest) = (seat, guest);

    protected override void OnUpdate() => FitCamera();

    /// <summary>Keeps the whole room in sight, whatever the shape of the window.</summary>
    void FitCamera()
    {
        if (_fittedTo == Screen.Size || Camera.Main is not { } camera)
            return;
        _fittedTo = Screen.Size;
        camera.OrthographicSize = Math.Clamp(15.6f / 2 / camera.Aspect, 8.84f / 2, 12.3f / 2);
    }
}
