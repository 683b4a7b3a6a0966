using Engine;
using Game.Equipment;
using Game.Level;

namespace DevTools.Gallery;

/// <summary>
/// A level as full as any can get: "full-room#6-44". As many guests as ever come at once, all machines at work, and somebody who plays
/// as fast as a person does.
/// </summary>
sealed class FullRoom : Behaviour
{
    const float SecondsBetweenTaps = 1.2f;

    [DrawnAs("full-room")]
    static void Show(string level)
    {
        PlayPage.Watch(level);
        Scenes.Find<AutoPlayer>()!.SecondsBetweenTaps = SecondsBetweenTaps;
        var room = new SceneObject("Full room");
        room.Add<Crowd>();
        room.Add<FullRoom>();
    }

    protected override void OnUpdate()
    {
        if (GameSessionContext.Running is not { State: SessionState.Play, Session: { } session })
            return;
        foreach (var placement in session.RestaurantView.Placements)
            if (placement is ProductionMachineViewPlacement { View.Value: { } machine })
                machine.SetWorking(true);
            else if (placement is HeaterViewPlacement { View.Value: { } heater })
                heater.SetWorking(true);
    }
}
