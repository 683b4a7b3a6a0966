namespace Services.Network;

/// <summary>Who talks to the game server, and how it signs in.</summary>
public sealed class NetworkSessionSettings(string applicationName, string version, int buildNumber, IDeviceIdProvider deviceIdProvider)
{
    public string ApplicationName { get; } = applicationName;

    public string Version { get; } = version;

    public int BuildNumber { get; } = buildNumber;

    public IDeviceIdProvider DeviceIdProvider { get; } = deviceIdProvider;

    public bool UseProductionServer { get; private set; }

    public SocialAutoLoginPolicy AutoLoginPolicy { get; private set; } = SocialAutoLoginPolicy.TryOnce;

    public string? UserAgentName { get; private set; }

    /// <summary>The <see cref="ServerAddress"/> of all new settings. Developers set it on the command line.</summary>
    public static string UsualServerAddress { get; set; } = "";

    /// <summary>Scheme and host of the game server. When it is empty there is no server, and nothing waits for one.</summary>
    public string ServerAddress { get; private set; } = UsualServerAddress;

    public NetworkSessionSettings WithProductionServer(bool use)
    {
        UseProductionServer = use;
        return this;
    }

    public NetworkSessionSettings WithAutoLoginPolicy(SocialAutoLoginPolicy policy)
    {
        AutoLoginPolicy = policy;
        return this;
    }

    public NetworkSessionSettings WithUserAgentName(string name)
    {
        UserAgentName = name;
        return this;
    }

    public NetworkSessionSettings WithServerAddress(string address)
    {
        ServerAddress = address.TrimEnd('/');
        return this;
    }
}
