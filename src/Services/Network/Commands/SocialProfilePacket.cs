using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Services.Network;

/// <summary>A <see cref="SocialProfile"/> on its way to or from the server.</summary>
[JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
public sealed record SocialProfilePacket(SocialNetwork Network, string? UserId, string? UserName, string? Token)
{
    /// <summary>Without the token, for it may end up in a log.</summary>
    public override string ToString() => $"{Network} {UserId}";
}
