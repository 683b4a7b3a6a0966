using Newtonsoft.Json;

namespace Game.Config;

/// <summary>A skin, whose colour decides which pieces of clothing fit.</summary>
public sealed class OutfitColorItem : OutfitItem
{
    [JsonConstructor]
    OutfitColorItem() { }

    public OutfitColorItem(OutfitItemConfigPacket packet, AgentType character, int colorIndex) : base(packet, character) =>
        ColorIndex = colorIndex;

    /// <summary>The number of the colour, counted from 1.</summary>
    [JsonProperty] public int ColorIndex { get; private set; }
}
