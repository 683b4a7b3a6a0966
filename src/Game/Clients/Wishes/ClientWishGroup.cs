namespace Game.Clients;

/// <summary>The wishes of one guest, and how far he is.</summary>
public readonly record struct ClientWishGroup(IReadOnlyList<WishStep> Wishes, int CurrentIndex);
