namespace Services.Network;

/// <summary>What became of the player's wish to tie an identity at an outside service to his account.</summary>
/// <param name="Profile">The identity, if the player has signed in there.</param>
public sealed record LinkAccountResult(LinkAccountResultEnum Result, SocialProfile? Profile);
