using Newtonsoft.Json;

namespace Services.Network;

/// <summary>
/// What the server knows of an account, with the secrets that open it. The player's preferences keep it in the same form.
/// </summary>
public sealed class AccountCredentials
{
    [JsonProperty("accountId")] public string AccountId { get; init; } = "";

    /// <summary>Opens the account for good.</summary>
    [JsonProperty("accessToken")] public string AccessToken { get; init; } = "";

    /// <summary>Opens the account for a while.</summary>
    [JsonProperty("apiToken")] public string ApiToken { get; init; } = "";

    [JsonProperty("social")] public IReadOnlyList<SocialProfilePacket>? Social { get; init; }
}
