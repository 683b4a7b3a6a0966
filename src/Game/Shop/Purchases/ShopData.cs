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

/// <summary>What the player has bought so far, and which advertisements he has watched for lots of the shop.</summary>
public sealed class ShopData : StoredDataRecord<ShopData>
{
    /// <summary>The advertisements that the player has watched for each lot.</summary>
    [JsonProperty("ads")] public readonly ReactiveDictionary<string, PurchaseCountStamp> AdViews = [];

    /// <summary>How often the player has paid for something, in whatever currency.</summary>
    [JsonProperty("n")] public readonly ReactiveValue<int> PurchaseCount = new();

    public override string StorageKey => "shop";

    protected override IObservable<Unit> FieldChanges => ChangesOf(AdViews, PurchaseCount);

    public override void ResetToDefaults()
    {
        AdViews.Clear();
        PurchaseCount.Value = 0;
    }
}
