using Engine;

namespace Game.Equipment;

/// <summary>What is heard while the table beside it is cleaned.</summary>
public sealed class TableSound : WorkingSound
{
    public EventReference Cleaning;

    protected override void OnWake() => Follow(Get<TableView>()?.IsCleaning, Cleaning);
}
