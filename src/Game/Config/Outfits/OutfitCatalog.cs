using System.Linq;
using System.Runtime.Serialization;
using Game.Shop;
using Newtonsoft.Json;

namespace Game.Config;

/// <summary>All that one character can wear.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class OutfitCatalog
{
    readonly Dictionary<string, OutfitItem> _byId = [];
    readonly Dictionary<OutfitSlot, List<OutfitItem>> _bySlot = [];
    [JsonProperty("clothes")] List<OutfitItem> _clothes = [];
    [JsonProperty("skins")] List<OutfitColorItem> _skins = [];
    IReadOnlyList<OutfitItem> _items = [];

    /// <summary>The slots for which there are pieces, ordered by their numbers.</summary>
    public IReadOnlyList<OutfitSlot> Slots { get; private set; } = [];

    public IReadOnlyList<OutfitItem> AllItems => _items;

    public IReadOnlyList<OutfitItem> GetItems(OutfitSlot slot) => _bySlot.TryGetValue(slot, out var items) ? items : [];

    public OutfitItem? GetItem(string id) => _byId.GetValueOrDefault(id);

    public void SetItems(IReadOnlyList<OutfitItem> items)
    {
        _skins = [.. items.OfType<OutfitColorItem>()];
        _clothes = [.. items.Where(i => i is not OutfitColorItem)];
        Rebuild(items);
    }

    /// <summary>Finds the products that the prices name.</summary>
    public void LinkPrices(TradesDB trades)
    {
        foreach (var item in _items)
            item.Price.ResolveTrades(trades);
    }

    [OnDeserialized]
    void AfterReading(StreamingContext _)
    {
        _clothes ??= [];
        _skins ??= [];
        Rebuild([.. _clothes, .. _skins]);
    }

    void Rebuild(IReadOnlyList<OutfitItem> items)
    {
        _items = items;
        _byId.Clear();
        _bySlot.Clear();
        foreach (var item in items)
        {
            _byId[item.Id] = item;
            if (!_bySlot.ContainsKey(item.Slot))
                _bySlot[item.Slot] = [];
            _bySlot[item.Slot].Add(item);
        }
        Slots = [.. _bySlot.Keys.Order()];
    }
}
