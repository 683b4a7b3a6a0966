using System.Linq;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>The opponents that the simulation draws from, by how well they play.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class TournamentOpponentsConfig
{
    [JsonConstructor]
    public TournamentOpponentsConfig(IReadOnlyDictionary<int, TournamentBotProfile[]> profiles) => Profiles = profiles;

    [JsonProperty("profiles")] public IReadOnlyDictionary<int, TournamentBotProfile[]> Profiles { get; }

    /// <summary>Only those whose id contains the filter, unless it is empty.</summary>
    public IReadOnlyList<TournamentBotProfile> GetProfiles(int difficulty, string? filter = null)
    {
        if (!Profiles.TryGetValue(difficulty, out var profiles))
            return [];
        return string.IsNullOrEmpty(filter) ? profiles : [.. profiles.Where(p => p.Id.Contains(filter, StringComparison.Ordinal))];
    }
}
