namespace Services.Network;

/// <summary>The services that know who a player is. The server and the saves know them by their numbers.</summary>
public enum SocialNetwork
{
    Disabled = -1,

    /// <summary>This device. All higher numbers are outside services.</summary>
    Local = 0,

    Google = 1,
    GooglePlay = 2,
    AppleSignIn = 3,
    AppleGameCenter = 4,
    Facebook = 5,
}
