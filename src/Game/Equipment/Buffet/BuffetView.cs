using Engine;

namespace Game.Equipment;

public sealed class BuffetView : LineView
{
    /// <summary>What is shown beside the portions, while some places are filled and while all are.</summary>
    public SceneObject? PartialSkin, FullSkin;

    /// <inheritdoc cref="ProductionMachineView.SlotRenderers"/>
    public IReadOnlyList<ReadyPlace> SlotRenderers { get; private set; } = [];

    protected override void OnWake() => SlotRenderers = [.. GetAllInChildren<ReadyPlace>(includeInactive: true)];
}
