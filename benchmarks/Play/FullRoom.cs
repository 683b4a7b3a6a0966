using DevTools;
using Engine;
using Game.Clients;
using Game.Equipment;
using Game.Level;

namespace Benchmarks.Play;

/// <summary>
/// A level as full as any can get: "full-room#6-44". As many guests as ever come at once, all machines at work, and somebody who plays as fast as a person does.
/// </summary>
sealed class FullRoom : Behaviour
{
    const int Guests = 9;

    readonly List<Client> _guests = [];

    [DrawnAs("full-room")]
    static void Show(string level)
    {
        Drawables.Open($"watch#{level}");
        Scenes.Find<AutoPlayer>()!.SecondsBetweenTaps = 1.2f;
        new SceneObject("Full room").Add<FullRoom>();
    }

    protected internal override void OnUpdate()
    {
        if (GameSessionContext.Running is not { State: SessionState.Play, Session: { } session })
            return;
        _guests.Clear();
        session.Clients.CopyClientsTo(_guests);
        if (_guests.Count < Guests)
            session.ForceSpawnClient();
        foreach (var placement in session.RestaurantView.Placements)
            if (placement is ProductionMachineViewPlacement { View.Value: { } machine })
                machine.SetWorking(true);
            else if (placement is HeaterViewPlacement { View.Value: { } heater })
                heater.SetWorking(true);
    }
}
