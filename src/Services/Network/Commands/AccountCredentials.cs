using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Services.Network;

/// <summary>What the server knows of an account, with the secrets that open it.</summary>
[JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
public sealed class AccountCredentials
{
    public string AccountId { get; init; } = "";

    /// <summary>Opens the account for good.</summary>
    public string AccessToken { get; init; } = "";

    /// <summary>Opens it for a while.</summary>
    public string ApiToken { get; init; } = "";

    public IReadOnlyList<SocialProfilePacket>? Social { get; init; }
}
