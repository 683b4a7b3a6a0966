/*
 * Posts only the network, without user id or token, and shares the reply and result types of
 * CommandLinkAccount.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Services.Network;

/// <summary>Parts the account from the identity at one outside service.</summary>
public sealed class CommandUnlinkAccount : BaseCommand<CommandLinkAccount.Response, LinkAccountNetResult>
{
    public CommandUnlinkAccount(SocialNetwork network) => Data = new Request(network);

    public override RequestMethod Method => RequestMethod.Post;
    public override string Service => ServiceNames.Identity;
    public override string Path => "/unlinkAccount";

    [JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
    public sealed record Request(SocialNetwork Network);
}
