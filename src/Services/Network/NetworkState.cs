namespace Services.Network;

/// <summary>How far the connection to the game server has come.</summary>
public enum NetworkState
{
    None = 0,

    /// <summary>The addresses of the server's parts are known.</summary>
    Configured = 1,

    /// <summary>The player is signed in; commands that wait can go.</summary>
    Authenticated = 2,
}
