using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Services.Network;

[JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
public sealed class TokenData
{
    public string AccountId { get; init; } = "";

    public string ApiToken { get; init; } = "";
}
