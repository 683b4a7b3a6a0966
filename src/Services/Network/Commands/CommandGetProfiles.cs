/*
 * Gets the social profiles from the identity service with a request that has no body.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Services.Network;

/// <summary>Asks for all identities of the account.</summary>
public sealed class CommandGetProfiles : BaseCommand<CommandGetProfiles.Response>
{
    public CommandGetProfiles()
    {
        Timeout = Seconds.Short;
        // This skips the ordered list only. AuthPolicy is left as the base class sets it, and that
        // decides whether the command waits for sign-in.
        QueuePolicy = QueuePolicyEnum.ExecuteImmediate;
    }

    public override RequestMethod Method => RequestMethod.Get;
    public override string Service => ServiceNames.Identity;
    public override string Path => "/profiles";

    [JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
    public sealed record Response(IReadOnlyList<SocialProfilePacket>? Profiles);
}
