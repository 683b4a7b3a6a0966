namespace Services.Network;

/// <summary>What became of a wish to tie an identity to the account.</summary>
/// <param name="Profile">The identity, if the player has signed in there.</param>
public sealed record LinkAccountResult(LinkAccountResultEnum Result, SocialProfile? Profile);
