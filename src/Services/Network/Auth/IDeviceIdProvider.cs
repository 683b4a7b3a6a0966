namespace Services.Network;

/// <summary>Keeps the name by which the server knows this device, and the account to which the device belongs.</summary>
public interface IDeviceIdProvider
{
    string GetDeviceId(bool regenerate);

    /// <param name="hasSocial">The account has an identity outside this game.</param>
    /// <param name="localUserId">The name by which the server knows the device, if it has told one.</param>
    void BindAccount(bool hasSocial, string accountId, string? localUserId);
}
