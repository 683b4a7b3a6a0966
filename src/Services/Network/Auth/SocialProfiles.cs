using System.Linq;
using Newtonsoft.Json;

namespace Services.Network;

/// <summary>All identities of a player. Every change makes a new set.</summary>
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

    /// <summary>The first that an outside service knows.</summary>
    public SocialProfile? FirstSocial => Profiles.FirstOrDefault(static profile => profile.IsSocial);

    public static SocialProfiles CreateSocial(string deviceId) => new(ProfileMode.Social, [new(SocialNetwork.Local, deviceId, "", "")]);

    public static SocialProfiles CreateAnonymous(string deviceId) => new(ProfileMode.Anonymous, [new(SocialNetwork.Local, deviceId, "", "")]);

    /// <summary>It takes the place of the one at the same service.</summary>
    public SocialProfiles WithProfile(SocialProfile? profile)
    {
        var profiles = profile == null ? Profiles : [.. Profiles.Where(old => old.Network != profile.Network), profile];
        return new(profiles.Any(static each => each.IsSocial) ? ProfileMode.Social : Mode, profiles);
    }

    public SocialProfiles WithPackets(IEnumerable<SocialProfilePacket> packets) => new(Mode, packets.Select(SocialProfile.FromPacket));

    public bool HasNetwork(SocialNetwork network) => Profiles.Any(profile => profile.Network == network);

    public bool HasAnySocial() => FirstSocial != null;

    public override string ToString() => $"SocialProfiles: Mode={Mode}, Profiles={string.Concat(Profiles.Select(static profile => profile + Environment.NewLine))}";
}
