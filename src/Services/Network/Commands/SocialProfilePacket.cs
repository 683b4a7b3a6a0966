using Newtonsoft.Json;

namespace Services.Network;

/// <summary>A <see cref="SocialProfile"/> on its way to or from the server.</summary>
public sealed record SocialProfilePacket(
    [property: JsonProperty("network")] SocialNetwork Network,
    [property: JsonProperty("userId")] string? UserId,
    [property: JsonProperty("userName")] string? UserName,
    [property: JsonProperty("token")] string? Token)
{
    /// <summary>Names the identity, but not its token: the text may end up in a log.</summary>
    public override string ToString() => $"{Network} {UserId}";
}
