/*
 * Posts an account id, its access token and the platform to the identity service, and gets a
 * TokenData in return.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Services.Network;

/// <summary>Signs the player in to an account that this device knows.</summary>
public sealed class CommandAuth : BaseCommand<TokenData>
{
    public CommandAuth(string accountId, string accessToken, string platform)
    {
        Data = new Request(accountId, accessToken, platform);
        Timeout = Seconds.Short;
        // The ordered list moves only while the player is signed in, so this command would wait
        // there for itself. NoAuth is needed too, as the queue holds back immediate commands
        // without it.
        QueuePolicy = QueuePolicyEnum.ExecuteImmediate;
        AuthPolicy = AuthPolicyEnum.NoAuth;
    }

    public override RequestMethod Method => RequestMethod.Post;
    public override string Service => ServiceNames.Identity;
    public override string Path => "/authAccount";

    [JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
    public sealed class Request(string accountId, string accessToken, string platform)
    {
        public string AccountId => accountId;
        public string AccessToken => accessToken;
        public string Platform => platform;
    }
}
