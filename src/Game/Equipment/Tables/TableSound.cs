using Engine;

namespace Game.Equipment;

/// <summary>The sound of a table that is being cleaned.</summary>
public sealed class TableSound : WorkingSound
{
    public EventReference Cleaning;

    protected override void OnWake() => Follow(Get<TableView>()?.IsCleaning, Cleaning);
}
