using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Events;

/// <summary>What the player had earned in a like hunt that ended before he came to take it. It waits for him in the menu.</summary>
public sealed class CollectablePrizesData : StoredDataRecord<CollectablePrizesData>
{
    /// <summary>What the like hunt collects that the player's progress belongs to.</summary>
    [JsonProperty("k")] public readonly ReactiveValue<CompetitiveEventKind> Kind = new();

    /// <summary>The amounts of all rewards that wait, by the names that tables use.</summary>
    [JsonProperty("r")] public readonly ReactiveDictionary<string, int> Prizes = [];

    /// <summary>
    /// How many items the player had collected in all when a like hunt ended for him, by its kind and the number of its season. A clock
    /// that is set back brings him there again.
    /// </summary>
    [JsonProperty("l")] public readonly ReactiveDictionary<string, int> Left = [];

    public override string StorageKey => "colprizes";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Kind, Prizes, Left);

    public override void ResetToDefaults()
    {
        Kind.Value = CompetitiveEventKind.Unknown;
        Prizes.Clear();
        Left.Clear();
    }
}
