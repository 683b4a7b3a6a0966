using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Shop;

/// <summary>How often something was done, and when the last time was.</summary>
public readonly record struct PurchaseCountStamp([property: JsonProperty("c")] int Count, [property: JsonProperty("t")] DateTime Time)
{
    public PurchaseCountStamp Incremented(DateTime now) => new(Count + 1, now);
}

/// <summary>How often the player has watched an advertisement for each lot of the shop, and when he last did.</summary>
public sealed class ShopData : StoredDataRecord<ShopData>
{
    /// <summary>The advertisements that the player has watched for each lot.</summary>
    [JsonProperty("ads")] public readonly ReactiveDictionary<string, PurchaseCountStamp> AdViews = [];

    public override string StorageKey => "shop";

    protected override IObservable<Unit> FieldChanges => ChangesOf(AdViews);

    public override void ResetToDefaults() => AdViews.Clear();
}
