/*
 * Posts a token to the identity service and gets a TokenData, without waiting for a signed-in
 * player or for the ordered commands.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Services.Network;

/// <summary>Exchanges a token that has become too old.</summary>
public sealed class CommandRefreshToken : BaseCommand<TokenData>
{
    public CommandRefreshToken(string token)
    {
        Data = new Request(token);
        QueuePolicy = QueuePolicyEnum.ExecuteImmediate;
        AuthPolicy = AuthPolicyEnum.NoAuth;
    }

    public override RequestMethod Method => RequestMethod.Post;
    public override string Service => ServiceNames.Identity;
    public override string Path => "/refreshToken";

    /// <summary>
    /// A plain class, because the ToString of a record would print the token.
    /// </summary>
    [JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
    public sealed class Request(string token)
    {
        public string Token => token;
    }
}
