namespace Game.Equipment;

/// <summary>The tables as lessons, boosts and the desk use them. Lists are cleared before they are filled.</summary>
public interface ITableStation
{
    bool IsActive { get; }

    /// <summary>Whether so many guests can have a table together. One that is being wiped, or will be, counts: they wait for it.</summary>
    bool HasTableFor(int guests);

    /// <summary>Counts the guests who sit at a table.</summary>
    int CountSeated(string tableId);

    void GetTablesByCleanState(List<TableViewPlacement> tables, params ReadOnlySpan<CleanState> states);

    /// <summary>Finds the tables with at least so many seats.</summary>
    void GetTablesWithCapacity(List<TableViewPlacement> tables, int seats);

    /// <summary>Finds the tables at which somebody has a seat, or those at which a seat is free.</summary>
    void GetTablesByOccupancy(List<TableViewPlacement> tables, bool isOccupied);

    bool TryGetClientTable(string clientId, out TableViewPlacement? table, out TableSlotState state);

    /// <summary>Gives back the seats of guests who got a table and do not come.</summary>
    /// <param name="groupIds">None for a guest who came alone.</param>
    void CancelAssignment(string clientId, IReadOnlyList<string>? groupIds);
}
