using Engine;

namespace Game.Equipment;

/// <summary>The sounds of a machine that works.</summary>
public sealed class ProductionMachineSound : WorkingSound
{
    public EventReference Sound, SecondarySound;

    protected override void OnWake() => Follow(Get<ProductionMachineView>()?.IsWorking, Sound, SecondarySound);
}
