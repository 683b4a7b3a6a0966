using Engine;
using Game.Config;
using Game.Equipment;
using Game.World;
using Varnholt.Tools;

namespace Game.Clients;

/// <summary>
/// Lifts what hangs over a table above the head of the waiter while he serves there. Else his face would be behind the order of the two
/// guests.
/// </summary>
public sealed class WaiterHeadroom : Behaviour
{
    const float Headroom = 0.95f;        // world units
    const float SecondsToLift = 0.15f;
    const float Nearness = 1.3f;         // world units to the table within which he can hide

    TableView? _table;
    Vector3 _usualPlace;
    float _lift;

    /// <summary>True while the waiter comes to this table or stands there. It is false when he only passes by.</summary>
    bool IsWaiterHere
    {
        get
        {
            if (_table?.WaiterPoint is not { } point || ServentaAgentView.Views.GetValueOrDefault(AgentType.Waiter) is not { } waiter)
                return false;
            var distance = Vector3.Distance(waiter.Transform.Position, point.Position);
            return distance < Nearness && waiter.Agent.DistanceToMove < Nearness;
        }
    }

    protected override void OnWake()
    {
        _table = GetInParents<TableView>();
        _usualPlace = Transform.LocalPosition;
    }

    protected override void OnUpdate()
    {
        _lift = _lift.MoveTowards(IsWaiterHere ? 1 : 0, Time.Delta / SecondsToLift);
        Transform.LocalPosition = _usualPlace + new Vector3(0, _lift * Headroom, 0);
    }
}
