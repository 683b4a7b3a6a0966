namespace Services.Network;

/// <summary>The parts of the game server, each with an address of its own.</summary>
public static class ServiceNames
{
    /// <summary>Knows the addresses of all others.</summary>
    public const string ServiceConfig = "ServiceConfig";

    public const string Identity = "Identity";
    public const string CloudSave = "CloudSave";
}
