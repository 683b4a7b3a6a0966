using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>What the waiter and the administrator can wear.</summary>
public sealed class OutfitConfigPacket
{
    public OutfitItemConfigPacket[]? waiterItems;
    public OutfitItemConfigPacket[]? adminItems;
}

public sealed class OutfitItemConfigPacket
{
    public string? id;
    public bool isVisible;
    public bool isDefault;
    public bool isEmpty;

    [JsonConverter(typeof(IntEnumConverter))]
    public OutfitSlot slot;
    public string? nameLoc;
    public ViewAddressPacket? iconRef;

    /// <summary>The skins of the figure that show the piece, one for each colour of skin.</summary>
    public string[]? skins;
    public PriceConfigPacket? priceConfig;
}
