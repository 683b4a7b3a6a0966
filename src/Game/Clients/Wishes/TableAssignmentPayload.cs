namespace Game.Clients;

/// <summary>The guest was given a table.</summary>
public sealed class TableAssignmentPayload(string tableId) : IWishPayload
{
    public string TableId { get; } = tableId;
}
