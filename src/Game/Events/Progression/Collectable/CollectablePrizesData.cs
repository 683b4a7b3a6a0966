using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Events;

/// <summary>What the player had earned in an event that ended before he came to take it. It waits for him in the menu.</summary>
public sealed class CollectablePrizesData : StoredDataRecord<CollectablePrizesData>
{
    /// <summary>The event that the player's progress belongs to.</summary>
    [JsonProperty("k")] public readonly ReactiveValue<CompetitiveEventKind> Kind = new();

    /// <summary>How much of what, by the names that tables use.</summary>
    [JsonProperty("r")] public readonly ReactiveDictionary<string, int> Prizes = [];

    public override string StorageKey => "colprizes";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Kind, Prizes);

    public override void ResetToDefaults()
    {
        Kind.Value = CompetitiveEventKind.Unknown;
        Prizes.Clear();
    }
}
