/*
 * Runs one endless routine, started in OnStart, that picks a job each round: clean, serve, walk
 * back to his start or pause briefly. Each job is a routine that Work waits for, so the guests
 * chosen in _served stay the same until both are served. Go hands the walking to Stroller, whose
 * OnUpdate moves him frame by frame. What he carries is kept by hand in _hands and drawn again
 * whenever it changes or his picture is mirrored.
 */
using System.Collections;
using System.Linq;
using Engine;

namespace Game.World;

/// <summary>The waiter of the lively café: carries up to two things, and cleans when nobody waits.</summary>
sealed class LivelyWaiter : Stroller
{
    const int Tray = 1, InHand = 2;
    const int Washes = 2;

    readonly string[] _hands = ["", ""];   // left and right: the pictures of what he carries
    readonly List<LivelyGuest> _served = [];

    public LivelyCafe Cafe { get; set; } = null!;

    protected override float TopSpeed => 3.4f;
    protected override float Acceleration => 11;
    protected override float StepLength => 0.75f;
    protected override float StepVolume => 0.8f;

    protected override void OnStart() => Run(Work());

    IEnumerator Work()
    {
        while (true)
        {
            _served.Clear();
            // The longest waiting come first. Their place in this list is also the hand that
            // carries their order, so there may be no more than _hands has room for.
            _served.AddRange(Cafe.Guests.Where(g => g.Order != "" && g.Waited > 1.2f).OrderByDescending(g => g.Waited).Take(2));
            // Dirty tables keep others from sitting down; two of them are worth a walk even while somebody waits.
            var dirty = Cafe.Tables.Count(t => t.IsDirty);
            // With one dirty table he cleans only if nobody is to be served. Two send him
            // cleaning, unless a chosen guest has waited over 9 seconds; then it takes three.
            if (dirty > (_served.Exists(g => g.Waited > 9) ? 2 : 1) || dirty > 0 && _served.Count == 0)
                yield return Clean();
            else if (_served.Count > 0)
                yield return Serve();
            else if (Flat(Transform.Position - Cafe.WaiterStart).Length() > 0.1f)
                yield return Go(Cafe.WaiterStart);
            else
                yield return Pause.Seconds(0.3);
        }
    }

    IEnumerator Serve()
    {
        for (var i = 0; i < _served.Count; i++)
        {
            var machine = Cafe.MachineFor(_served[i].Order);
            yield return Go(machine.ServicePoint);
            if (machine.Ready == 0)
                Animator.SetTrigger("ItemNotReadyEvent");
            while (machine.Ready == 0)
                yield return null;
            machine.Take();
            Carry(i, _served[i].Order);
            Sounds.Play("event:/Restaurant/TakeItem");
            yield return Pause.Seconds(0.25);
        }
        for (var i = 0; i < _served.Count; i++)
        {
            // The guest must still have a seat when he arrives.
            yield return Go(_served[i].Seat!.Table.ServicePoint);
            Face(_served[i].Seat!.FacesRight == false);
            // Turn mirrors the picture halfway through its 0.18 seconds, so after 0.1 he already
            // looks the new way.
            yield return Pause.Seconds(0.1);
            Carry(i, "");
            _served[i].Serve();
            yield return Pause.Seconds(0.3);
        }
    }

    IEnumerator Clean()
    {
        yield return Go(Cafe.CleanerPoint);
        Sounds.Play("event:/Restaurant/TakeItem");
        // Searched anew after each table, from where he then stands, so tables that became dirty
        // meanwhile are included.
        while (Cafe.Tables.Where(t => t.IsDirty).MinBy(t => Flat(t.CleaningPoint - Transform.Position).Length()) is { } table)
        {
            Carry(0, "items/cleaner-held");
            yield return Go(table.CleaningPoint);
            Face(true);
            Carry(0, "");
            Animator.SetInteger("OverrideState", Washes);
            yield return table.Clean();
            Animator.SetInteger("OverrideState", 0);
        }
    }

    IEnumerator Go(Vector3 goal)
    {
        WalkTo(goal);
        while (IsWalking)
            yield return null;
    }

    void Carry(int hand, string what)
    {
        _hands[hand] = what;
        // A negative scale means that he looks right. The scale follows the drawn picture, while a
        // turn just begun has not mirrored it yet.
        ShowHands(Body.Transform.Parent!.LocalScale.X < 0);
    }

    /// <summary>
    /// Turn calls this before it writes the new scale, so the side has to come from the argument.
    /// </summary>
    protected override void OnTurned(bool right) => ShowHands(right);

    /// <summary>The near arm is his left one only while he looks left.</summary>
    void ShowHands(bool looksRight)
    {
        ShowHand("LeftHandState", "near", _hands[looksRight ? 1 : 0]);
        ShowHand("RightHandState", "far", _hands[looksRight ? 0 : 1]);
    }

    void ShowHand(string state, string arm, string what)
    {
        var isCloth = what.StartsWith("items/cleaner");
        // Cloth and dishes use different places. Filling one empties the other, and an empty name
        // clears both.
        Hold("dish-" + arm, what == "" || isCloth ? null : SpriteLibrary.Find(what));
        Hold("food-" + arm, isCloth ? SpriteLibrary.Find(what) : null);
        Animator.SetInteger(state, what == "" ? 0 : isCloth ? InHand : Tray);
    }
}
