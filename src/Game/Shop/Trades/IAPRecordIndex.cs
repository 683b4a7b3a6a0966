using System.Linq;

namespace Game.Shop;

/// <summary>Finds the products that are sold for money. Several may have the same name in the store.</summary>
public sealed class IAPRecordIndex
{
    readonly Dictionary<string, IAPRecord> _byId = [];
    readonly ILookup<string, IAPRecord> _byStoreId;

    public IAPRecordIndex(InAppItemsConfig? config)
    {
        Records = config?.Records ?? [];
        foreach (var record in Records)
            _byId[record.Id] = record;
        _byStoreId = Records.ToLookup(static record => record.StoreProductId);
    }

    public IReadOnlyList<IAPRecord> Records { get; }

    /// <summary>The product with this id, or <see cref="IAPRecord.Empty"/>.</summary>
    public IAPRecord GetRecord(string? id) => _byId.GetValueOrDefault(id ?? "", IAPRecord.Empty);

    public IAPRecord? FindByStoreId(string storeProductId) => RecordsByStoreId(storeProductId).FirstOrDefault();

    public IEnumerable<IAPRecord> RecordsByStoreId(string storeProductId) => _byStoreId[storeProductId];
}
