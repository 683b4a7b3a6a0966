using Engine;

namespace Game.Equipment;

public sealed class BuffetView : LineView
{
    /// <summary>What is seen besides the portions while some of the places are filled, or all of them.</summary>
    public SceneObject? PartialSkin, FullSkin;

    /// <inheritdoc cref="ProductionMachineView.SlotRenderers"/>
    public IReadOnlyList<ReadyPlace> SlotRenderers { get; private set; } = [];

    protected override void OnWake() => SlotRenderers = [.. GetAllInChildren<ReadyPlace>(includeInactive: true)];
}
