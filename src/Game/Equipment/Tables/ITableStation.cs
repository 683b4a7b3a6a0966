namespace Game.Equipment;

/// <summary>The tables as lessons, boosts and the desk use them. Lists are cleared before they are filled.</summary>
public interface ITableStation
{
    bool IsActive { get; }

    /// <summary>Guests who sit at the table.</summary>
    int CountSeated(string tableId);

    void GetTablesByCleanState(List<TableViewPlacement> tables, params ReadOnlySpan<CleanState> states);

    /// <summary>Tables with at least so many seats.</summary>
    void GetTablesWithCapacity(List<TableViewPlacement> tables, int seats);

    /// <summary>Tables at which somebody has a seat, or tables at which one is free.</summary>
    void GetTablesByOccupancy(List<TableViewPlacement> tables, bool isOccupied);

    bool TryGetClientTable(string clientId, out TableViewPlacement? table, out TableSlotState state);

    /// <summary>Gives back the seats of guests who got a table and do not come.</summary>
    /// <param name="groupIds">None for a guest who came alone.</param>
    void CancelAssignment(string clientId, IReadOnlyList<string>? groupIds);
}
