using Engine;

namespace Services.Network;

/// <summary>What windows can do with the player's account.</summary>
public interface IAuthService
{
    Task<LinkAccountResultEnum> UnlinkAsync(SocialNetwork network);

    Task<LinkAccountResult> LinkAsync(SocialNetwork network);

    /// <summary>Begins another account when the mode changes.</summary>
    void SetProfileMode(ProfileMode mode);

    ProfileMode ProfileMode { get; }

    /// <summary>The server's name of the account; empty before there is one.</summary>
    IReadOnlyReactiveValue<string> AccountId { get; }

    /// <summary>Goes on with the account that the identity belongs to; if that fails, with the present one.</summary>
    Task<bool> SwitchToProfileAsync(SocialProfile profile);

    IReadOnlyReactiveValue<SocialProfiles?> Profiles { get; }

    IReadOnlyReactiveValue<AuthState> State { get; }

    bool IsNetworkAvailable(SocialNetwork network);
}
