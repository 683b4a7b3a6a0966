using Newtonsoft.Json;

namespace Services.Network;

/// <summary>The identity of a player at one service.</summary>
/// <param name="UserId">The player's name at the service; for <see cref="SocialNetwork.Local"/> the name of the device.</param>
/// <param name="Token">Proves the identity to the server.</param>
[JsonObject(MemberSerialization.OptIn)]
public sealed record SocialProfile(
    [property: JsonProperty("n")] SocialNetwork Network,
    [property: JsonProperty("uid")] string UserId,
    [property: JsonProperty("un")] string? UserName,
    [property: JsonProperty("t")] string? Token)
{
    [JsonConstructor]
    SocialProfile() : this(SocialNetwork.Local, "", null, null) { }

    public bool IsSocial => Network > SocialNetwork.Local;

    public static SocialProfile FromPacket(SocialProfilePacket packet) =>
        new(packet.Network, packet.UserId ?? "", packet.UserName, packet.Token);

    public SocialProfilePacket ToPacket() => new(Network, UserId, UserName, Token);

    /// <summary>Names the identity, but not its token: the text may end up in a log.</summary>
    public override string ToString() => $"{Network} {UserId} ({UserName})";
}
