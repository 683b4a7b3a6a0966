using System.Linq;
using Newtonsoft.Json;

namespace Services.Network;

/// <summary>All identities of a player. The set never changes; what changes it makes a new one.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class SocialProfiles
{
    [JsonProperty("m")] readonly ProfileMode _mode;
    [JsonProperty("p")] readonly List<SocialProfile>? _profiles;

    [JsonConstructor]
    SocialProfiles() { }

    public SocialProfiles(ProfileMode mode, IEnumerable<SocialProfile> profiles) => (_mode, _profiles) = (mode, profiles.ToList());

    public ProfileMode Mode => _mode;

    public IReadOnlyList<SocialProfile> Profiles => _profiles ?? [];

    /// <summary>The player's first identity at an outside service.</summary>
    public SocialProfile? FirstSocial => Profiles.FirstOrDefault(static profile => profile.IsSocial);

    public static SocialProfiles CreateSocial(string deviceId) => Create(ProfileMode.Social, deviceId);

    public static SocialProfiles CreateAnonymous(string deviceId) => Create(ProfileMode.Anonymous, deviceId);

    static SocialProfiles Create(ProfileMode mode, string deviceId) => new(mode, [new(SocialNetwork.Local, deviceId, "", "")]);

    /// <summary>Adds an identity, which takes the place of a former one at the same service.</summary>
    public SocialProfiles WithProfile(SocialProfile? profile)
    {
        var profiles = profile == null ? Profiles : [.. Profiles.Where(old => old.Network != profile.Network), profile];
        return new(profiles.Any(static each => each.IsSocial) ? ProfileMode.Social : Mode, profiles);
    }

    public SocialProfiles WithPackets(IEnumerable<SocialProfilePacket> packets) => new(Mode, packets.Select(SocialProfile.FromPacket));

    public bool HasNetwork(SocialNetwork network) => Profiles.Any(profile => profile.Network == network);

    public bool HasAnySocial() => FirstSocial != null;

    public override string ToString()
    {
        var profiles = string.Concat(Profiles.Select(static profile => profile + Environment.NewLine));
        return $"SocialProfiles: Mode={Mode}, Profiles={profiles}";
    }
}
