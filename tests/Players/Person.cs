using System.Linq;
using DevTools;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using SVCore;

namespace Players;

/// <summary>Plays a level with the habits of a person: sees what is on the screen, and does nothing but tap on it.</summary>
sealed class Person : Behaviour
{
    const double StuckAfter = 4;   // seconds with full hands that nobody wants

    readonly List<int> _tapsByMinute = [];
    GameSession _session = null!;
    Habits _habits = null!;
    System.Random _chance = null!;
    NextTap _next = null!;
    double _hand, _eyesOfAdministrator, _eyesOfWaiter, _stuck;
    (BaseViewPlacement? Machine, string Hands) _visited;
    int _visitsInVain;

    public int Taps => _tapsByMinute.Sum();

    /// <summary>The minute of the level with the most taps, from 1.</summary>
    public int BusiestMinute => _tapsByMinute.Count == 0 ? 1 : _tapsByMinute.IndexOf(_tapsByMinute.Max()) + 1;

    public void Begin(GameSession session, Habits habits, int seed)
    {
        _session = session;
        _habits = habits;
        _chance = new(seed);
        _next = new(session);
    }

    protected override void OnUpdate()
    {
        var seconds = Time.Delta;
        if (_next == null || seconds == 0 || _session.State != SessionState.Play || _session.IsFinished || LessonPlayer.IsAsked)
            return;
        _hand -= seconds;
        if (_chance.NextDouble() < _habits.Lapses * seconds)
            _hand = Math.Max(_hand, 0) + Habits.LapseLength;
        var forAdministrator = Notice(_next.ForAdministrator(), AgentType.Admin, ref _eyesOfAdministrator, seconds);
        var forWaiter = Notice(_habits.ServesNobody ? FindCleaning() : _next.ForWaiter(), AgentType.Waiter, ref _eyesOfWaiter, seconds);
        var isStuck = _session.AgentManager.WaiterHands!.IsFull && _next.IsFree(AgentType.Waiter) && _next.ForWaiter() == null;
        _stuck = isStuck ? _stuck + seconds : 0;
        if (_hand > 0)
            return;
        if (forAdministrator == null && (_stuck > StuckAfter || IsInVain(forWaiter)) && MayDrop)
            DropSomething();
        else if ((forAdministrator ?? forWaiter) is { } equipment)
            Tap(_chance.NextDouble() < _habits.Slips ? Another() : equipment);
    }

    /// <summary>What comes up while somebody stands idle is seen a moment later; while he works, the player looks ahead.</summary>
    BaseViewPlacement? Notice(BaseViewPlacement? next, AgentType agent, ref double eyes, double seconds)
    {
        eyes = next == null && _next.IsFree(agent) ? _habits.Look : eyes - seconds;
        return eyes > 0 ? null : next;
    }

    /// <summary>What is dirty, or the cloth for it.</summary>
    BaseViewPlacement? FindCleaning()
    {
        if (!_next.IsFree(AgentType.Waiter) || _next.FindDirt() is not { } dirt)
            return null;
        if (_session.AgentManager.WaiterHands!.Contains(ItemCode.Cleaner))
            return dirt;
        return _session.RestaurantView.Placements.OfType<ProductionMachineViewPlacement>()
            .FirstOrDefault(static machine => machine.ProductCode == ItemCode.Cleaner);
    }

    bool MayDrop =>
        !Array.Exists(_session.Targets.Constraints, static rule => rule.Constraint == LevelConstraintConfig.Constraints.DropNotAllowed);

    /// <summary>
    /// True when the waiter has come from that machine twice with the same things in both hands, as from an oven whose cake he has no hand
    /// for.
    /// </summary>
    bool IsInVain(BaseViewPlacement? next)
    {
        if (next is not ProductionMachineViewPlacement)
            return false;
        var hands = _session.AgentManager.WaiterHands!;
        var visit = (next, string.Join(' ', hands.Items.Values.Select(static item => item.Code)));
        _visitsInVain = hands.IsFull && visit == _visited ? _visitsInVain + 1 : 0;
        _visited = visit;
        return _visitsInVain > 1;
    }

    BaseViewPlacement Another()
    {
        BaseViewPlacement[] all =
        [
            .. _session.RestaurantView.Placements.OfType<BaseViewPlacement>()
                .Where(static p => p.IsViewInstantiated && p is TableViewPlacement or ProductionMachineViewPlacement),
        ];
        return all[_chance.Next(all.Length)];
    }

    void Tap(BaseViewPlacement equipment)
    {
        if (equipment.ShownView?.GetInChildren<Collider>() is { } area)
            TapOn(area);
    }

    /// <summary>A click on what the waiter has in his hand takes it away.</summary>
    void DropSomething()
    {
        var hand = CoreHub.ContextManager.Root2D.GetAllInChildren<Button>()
            .FirstOrDefault(static button => button.SceneObject.Path.Contains("Inventory") && button.SceneObject.Path.Contains("/Left"));
        if (hand != null)
            TapOn(hand);
        _stuck = 0;
    }

    void TapOn(Component target)
    {
        _hand = _habits.Pace * (0.7 + 0.6 * _chance.NextDouble());
        var minute = (int)(CoreHub.TimeTools.ModelTime / 60);
        while (_tapsByMinute.Count <= minute)
            _tapsByMinute.Add(0);
        _tapsByMinute[minute]++;
        Hand.Click(target);
    }

    protected override void OnDestroy() => _next?.Dispose();
}
