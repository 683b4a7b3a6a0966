using Engine;

namespace Game.Equipment;

/// <summary>The sound of the fire, heard while it burns.</summary>
public sealed class HeaterSound : WorkingSound
{
    public EventReference Sound;

    protected override void OnWake() => Follow(Get<HeaterView>()?.IsWorking, Sound);
}
