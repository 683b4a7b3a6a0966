namespace Services.Network;

/// <summary>
/// The outside services have no client for this kind of computer, so that a player cannot sign in there. Developers can, under
/// the name by which the system knows them, at a game server that runs on their own machine.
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
