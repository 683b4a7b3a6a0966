using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Services.Network;

/// <summary>Asks what the server knows about the save that it keeps.</summary>
public sealed class CommandSaveGameMetaGet : BaseCommand<CommandSaveGameMetaGet.Response, SaveGameMeta>
{
    public CommandSaveGameMetaGet()
    {
        SuppressNonFatalError = true;
        Timeout = Seconds.Short;   // windows of the menu wait for the answer
    }

    public override RequestMethod Method => RequestMethod.Get;
    public override string Service => ServiceNames.CloudSave;
    public override string Path => "/meta";

    /// <param name="Size">Bytes.</param>
    /// <param name="Hash">SHA-256 in small hexadecimal letters.</param>
    [JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
    public sealed record Response(string? AccountId, string? Version, int Cooldown, long Progress, long ProgressStep,
        bool ForceReplace, long Size, string? Hash, DateTime LastUpdate);
}
