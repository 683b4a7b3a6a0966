namespace Services.Network;

/// <summary>When the player is signed in at an outside service without being asked.</summary>
public enum SocialAutoLoginPolicy
{
    NoAuth = 0,

    /// <summary>At the first start.</summary>
    TryOnce = 1,

    TryAlways = 2,
}
