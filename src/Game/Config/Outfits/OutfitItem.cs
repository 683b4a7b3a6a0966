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

    /// <summary>Shown also to those who do not have it.</summary>
    [JsonProperty] public bool IsVisible { get; private set; } = true;

    /// <summary>Everybody has it.</summary>
    [JsonProperty] public bool IsDefault { get; private set; }

    [JsonProperty] public string Id { get; set; } = "";

    /// <summary>The key of a text.</summary>
    [JsonProperty] public string Name { get; private set; } = "";

    /// <summary>The address of a picture.</summary>
    [JsonProperty] public string Icon { get; private set; } = "";

    [JsonProperty] public OutfitSlot Slot { get; private set; }

    [JsonProperty] public AgentType Character { get; private set; }

    /// <summary>One for each colour of skin. Without any it fits them all and draws nothing of its own.</summary>
    [JsonProperty] public string[]? Skins { get; private set; }

    [JsonProperty] public OfferPrice Price { get; private set; } = new(null);

    /// <summary>The piece itself.</summary>
    public IReadOnlyList<RewardAmount> Rewards
    {
        get
        {
            if (_rewards != null)
                return _rewards;
            var reward = new OutfitRewardConfig();
            reward.Setup(Character, this);
            return _rewards = [new(reward, IntRange.One)];
        }
    }

    public bool HasNoSkins => Skins is not { Length: > 0 };

    /// <summary>Nothing when there is none for that colour, which is counted from 1.</summary>
    public string GetSkin(int colorIndex) => HasNoSkins || colorIndex < 1 || colorIndex > Skins!.Length ? "" : Skins[colorIndex - 1] ?? "";

    public bool FitsSkinColor(int colorIndex) => HasNoSkins || GetSkin(colorIndex) != "";
}
