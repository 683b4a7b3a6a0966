/*
 * Posts the device, the platform and an optional social profile to the identity service, which
 * answers with AccountCredentials.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Services.Network;

/// <summary>Makes an account, or finds the one that belongs to a social profile.</summary>
public sealed class CommandCreateAccount : BaseCommand<AccountCredentials>
{
    public CommandCreateAccount(string deviceId, string platform, SocialProfilePacket? social)
    {
        Data = new Request(deviceId, platform, social);
        Timeout = Seconds.Short;
        // Both policies are needed: commands in the ordered list wait for a signed-in player, and
        // so do immediate ones that lack NoAuth.
        QueuePolicy = QueuePolicyEnum.ExecuteImmediate;
        AuthPolicy = AuthPolicyEnum.NoAuth;
    }

    public override RequestMethod Method => RequestMethod.Post;
    public override string Service => ServiceNames.Identity;
    public override string Path => "/createAccount";

    [JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
    public sealed record Request(string DeviceId, string Platform, SocialProfilePacket? Social);
}
