using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Services.Network;

/// <summary>The server's answer to a player who signs in: a token that opens the account for a while.</summary>
[JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
public sealed class TokenData
{
    public string AccountId { get; init; } = "";

    public string ApiToken { get; init; } = "";
}
