namespace Game.Clients;

/// <summary>What a rule looks at: a guest, then the others of his group who are there.</summary>
public readonly struct WishListView(IReadOnlyList<ClientWishGroup> groups)
{
    public IReadOnlyList<ClientWishGroup> Groups { get; } = groups;

    /// <summary>The guest whose wish is in question.</summary>
    public ClientWishGroup First => Groups[0];
}
