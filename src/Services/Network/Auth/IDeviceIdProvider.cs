namespace Services.Network;

/// <summary>Knows by which name the server knows this device, and to which account it belongs.</summary>
public interface IDeviceIdProvider
{
    string GetDeviceId(bool regenerate);

    /// <param name="hasSocial">The account has an identity outside this game.</param>
    /// <param name="localUserId">By which the server knows the device, if it has said so.</param>
    void BindAccount(bool hasSocial, string accountId, string? localUserId);
}
