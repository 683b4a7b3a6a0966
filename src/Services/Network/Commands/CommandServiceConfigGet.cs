/*
 * Sends the name, version, build and platform of the game as a query, and reads availability and
 * clusters from the reply. NetworkService looks at Availability first, then takes one region
 * through GetCluster and keeps the services whose GetUrl it accepts. No service address is known
 * before this reply, so the address for this command comes from the settings.
 */
using System.Globalization;
using System.Linq;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Services.Network;

/// <summary>Asks whether there is a server for this version of the game, and where its parts are.</summary>
public sealed class CommandServiceConfigGet : BaseCommand<CommandServiceConfigGet.NetResponse>
{
    public CommandServiceConfigGet(NetworkSessionSettings settings, string platform)
    {
        Timeout = Seconds.Short;
        QueuePolicy = QueuePolicyEnum.ExecuteImmediate;
        AuthPolicy = AuthPolicyEnum.NoAuth;
        AddQueryParameter("app_name", settings.ApplicationName);
        AddQueryParameter("app_version", settings.Version);
        AddQueryParameter("build", settings.BuildNumber.ToString(CultureInfo.InvariantCulture));
        AddQueryParameter("platform", platform);
    }

    public override RequestMethod Method => RequestMethod.Get;
    public override string Service => ServiceNames.ServiceConfig;
    public override string Path => "/config/user/1.0/config";

    /// <summary>
    /// Without Availability the game goes on as if the server were open. Without Clusters,
    /// GetCluster throws, and the attempt to connect fails.
    /// </summary>
    [JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
    public sealed record NetResponse(Availability? Availability, IReadOnlyList<Cluster>? Clusters)
    {
        /// <exception cref="InvalidOperationException">The region has no servers.</exception>
        public IReadOnlyList<GameService> GetCluster(string region) =>
            Clusters?.FirstOrDefault(cluster => cluster.Region == region)?.Services
            ?? throw new InvalidOperationException($"Cluster with region '{region}' not found");
    }

    /// <summary>
    /// Either flag stops the connection; if both are set, maintenance is the reason given.
    /// </summary>
    [JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
    public sealed record Availability(bool Maintenance, bool UpdateRequired)
    {
        public override string ToString() => $"maintenance: {Maintenance}, updateRequired: {UpdateRequired}";
    }

    [JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
    public sealed record Cluster(string? Region, IReadOnlyList<GameService>? Services);

    /// <param name="Uri">The beginning of all paths of this service.</param>
    [JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
    public sealed record GameService(string? Service, string? Proto, string? Host, int Port, string? Uri)
    {
        /// <summary>
        /// Null parts become empty text here, so the caller has to check that the result is a
        /// usable address.
        /// </summary>
        public string GetUrl() => $"{Proto}://{Host}:{Port}{Uri}";
    }
}
