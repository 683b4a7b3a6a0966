namespace Services.Network;

/// <summary>What has to happen before the player is signed in.</summary>
public enum AuthState
{
    None = 0,
    AccountCreationRequired = 1,
    AuthRequired = 2,
    TokenOutdated = 3,
    Authenticated = 4,
}
