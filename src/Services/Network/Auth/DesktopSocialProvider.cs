namespace Services.Network;

/// <summary>
/// Stands in for an outside service, because none has a client for this kind of computer. Players cannot sign in there. Developers can,
/// under the name of their user account, when the game server runs on their own machine.
/// </summary>
public sealed class DesktopSocialProvider(SocialNetwork network, Func<bool> isServerOnThisMachine) : ISocialProvider
{
    public SocialNetwork Network => network;

    public bool IsAvailable => isServerOnThisMachine();

    public bool SupportsAutoLogin => network == SocialNetwork.GooglePlay;

    public void Login(Action<bool, SocialProfile?> callback)
    {
        if (IsAvailable)
            callback(true, new(network, Environment.UserName, Environment.UserName, "development"));
        else
            callback(false, null);
    }

    public void Tick() { }
}
