using System.IO;
using Engine;
using Newtonsoft.Json;

namespace Varnholt.CI;

/// <summary>What a build server has written down about the build that it made.</summary>
public sealed record CloudBuildManifest
{
    const string FileName = "build-manifest.json";

    [JsonProperty("scmCommitId")] public string? ScmCommitId { get; init; }
    [JsonProperty("scmBranch")] public string? ScmBranch { get; init; }
    [JsonProperty("buildNumber")] public string? BuildNumber { get; init; }
    [JsonProperty("buildStartTime")] public string? BuildStartTime { get; init; }
    [JsonProperty("projectId")] public string? ProjectId { get; init; }
    [JsonProperty("bundleId")] public string? BundleId { get; init; }
    [JsonProperty("engineVersion")] public string? EngineVersion { get; init; }
    [JsonProperty("xcodeVersion")] public string? XcodeVersion { get; init; }
    [JsonProperty("cloudBuildTargetName")] public string? CloudBuildTargetName { get; init; }

    /// <summary>Reads the manifest of this build. There is none when no server has built it.</summary>
    public static CloudBuildManifest? Load()
    {
        var file = DataFolders.ContentFile(FileName);
        return File.Exists(file) ? Parse(File.ReadAllText(file)) : null;
    }

    public static CloudBuildManifest? Parse(string text)
    {
        var settings = new JsonSerializerSettings { DateParseHandling = DateParseHandling.None };
        return JsonConvert.DeserializeObject<CloudBuildManifest>(text, settings);
    }
}
