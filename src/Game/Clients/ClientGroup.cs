namespace Game.Clients;

/// <summary>Guests who come together. The first of them leads.</summary>
public sealed class ClientGroup(string id, IReadOnlyList<string> memberIds)
{
    public string Id { get; } = id;

    /// <summary>Ids of the guests, in the order in which they come.</summary>
    public IReadOnlyList<string> MemberIds { get; } = memberIds;

    public string FirstMemberId => Count > 0 ? MemberIds[0] : "";

    public int Count => MemberIds.Count;
}
