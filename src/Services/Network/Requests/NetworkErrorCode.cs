namespace Services.Network;

public static class NetworkErrorCode
{
    public const int Generic = 0;

    /// <summary>The server says that it keeps no save for this account.</summary>
    public const int NoSave = 1;

    public const int NoConnection = -1;
    public const int Maintenance = -2;
    public const int UpdateRequired = -3;
    public const int ServerUnavailable = -4;
}
