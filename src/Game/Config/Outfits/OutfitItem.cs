using Game.Models;
using Game.Progression;
using Game.Shop;
using Newtonsoft.Json;

namespace Game.Config;

/// <summary>Something that the waiter or the administrator can wear.</summary>
[JsonObject(MemberSerialization.OptIn)]
public class OutfitItem : ITradeLot
{
    RewardAmount[]? _rewards;

    [JsonConstructor]
    protected OutfitItem() { }

    public OutfitItem(OutfitItemConfigPacket packet, AgentType character)
    {
        (Id, Name, Character, Slot) = (packet.id ?? "", packet.nameLoc ?? "", character, packet.slot);
        (Icon, IsDefault, IsVisible, Skins) = (packet.iconRef!.address ?? "", packet.isDefault, packet.isVisible, packet.skins);
        Price = new(packet.priceConfig);
    }

    /// <summary>True when the shop shows the piece also to players who do not own it.</summary>
    [JsonProperty] public bool IsVisible { get; private set; } = true;

    /// <summary>True when every player owns the piece from the beginning.</summary>
    [JsonProperty] public bool IsDefault { get; private set; }

    [JsonProperty] public string Id { get; set; } = "";

    /// <summary>The key of the text that names the piece.</summary>
    [JsonProperty] public string Name { get; private set; } = "";

    /// <summary>The address of the icon.</summary>
    [JsonProperty] public string Icon { get; private set; } = "";

    [JsonProperty] public OutfitSlot Slot { get; private set; }

    [JsonProperty] public AgentType Character { get; private set; }

    /// <summary>
    /// The skin of the figure that shows the piece, one for each colour of skin. A piece without any fits all and shows nothing.
    /// </summary>
    [JsonProperty] public string[]? Skins { get; private set; }

    [JsonProperty] public OfferPrice Price { get; private set; } = new(null);

    /// <summary>What a purchase gives: the piece itself.</summary>
    public IReadOnlyList<RewardAmount> Rewards
    {
        get
        {
            if (_rewards != null)
                return _rewards;
            var reward = new OutfitRewardConfig();
            reward.Setup(Character, this);
            _rewards = [new(reward, IntRange.One)];
            return _rewards;
        }
    }

    public bool HasNoSkins => Skins is not { Length: > 0 };

    /// <summary>The skin of the figure for a colour, counted from 1; empty when the piece does not fit that colour.</summary>
    public string GetSkin(int colorIndex) => HasNoSkins || colorIndex < 1 || colorIndex > Skins!.Length ? "" : Skins[colorIndex - 1] ?? "";

    public bool FitsSkinColor(int colorIndex) => HasNoSkins || GetSkin(colorIndex) != "";
}
