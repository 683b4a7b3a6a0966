using Engine;

namespace Game.Equipment;

/// <summary>What is heard of the fire beside it while it burns.</summary>
public sealed class HeaterSound : WorkingSound
{
    public EventReference Sound;

    protected override void OnWake() => Follow(Get<HeaterView>()?.IsWorking, Sound);
}
