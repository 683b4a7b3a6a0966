using Engine;

namespace Game.Equipment;

/// <summary>What is heard of the machine beside it while it works.</summary>
public sealed class ProductionMachineSound : WorkingSound
{
    public EventReference Sound, SecondarySound;

    protected override void OnWake() => Follow(Get<ProductionMachineView>()?.IsWorking, Sound, SecondarySound);
}
