/*
 * Posts a social profile to the identity service and gets a Response, which becomes a
 * LinkAccountNetResult for the caller.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Services.Network;

/// <summary>Ties the account to a social profile.</summary>
public sealed class CommandLinkAccount : BaseCommand<CommandLinkAccount.Response, LinkAccountNetResult>
{
    public CommandLinkAccount(SocialProfilePacket social) => Data = new Request(social);

    public override RequestMethod Method => RequestMethod.Post;
    public override string Service => ServiceNames.Identity;
    public override string Path => "/linkAccount";

    [JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
    public sealed record Request(SocialProfilePacket Social);

    /// <summary>
    /// CommandUnlinkAccount reads its reply with this type too, so a change of its members changes
    /// both commands.
    /// </summary>
    [JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
    public sealed record Response(LinkAccountResultEnum Result, IReadOnlyList<SocialProfilePacket>? Social);
}
