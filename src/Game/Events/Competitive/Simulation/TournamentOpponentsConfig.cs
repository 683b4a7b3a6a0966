using System.Linq;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>The profiles that opponents are drawn from, by how well they play.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class TournamentOpponentsConfig
{
    [JsonConstructor]
    public TournamentOpponentsConfig(IReadOnlyDictionary<int, TournamentBotProfile[]> profiles) => Profiles = profiles;

    [JsonProperty("profiles")] public IReadOnlyDictionary<int, TournamentBotProfile[]> Profiles { get; }

    /// <summary>The profiles of one difficulty whose id contains the filter. An empty filter takes all.</summary>
    public IReadOnlyList<TournamentBotProfile> GetProfiles(int difficulty, string? filter = null)
    {
        if (!Profiles.TryGetValue(difficulty, out var profiles))
            return [];
        return string.IsNullOrEmpty(filter) ? profiles : [.. profiles.Where(p => p.Id.Contains(filter, StringComparison.Ordinal))];
    }
}
