using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Events;

/// <summary>How many lots the player has taken from each of the two treasures.</summary>
public sealed class EndlessTreasureProgressData : StoredDataRecord<EndlessTreasureProgressData>
{
    /// <summary>Of the treasure that lies in a line.</summary>
    [JsonProperty("ct")] public readonly ReactiveValue<int> Tier = new();

    /// <summary>-1 before the first season.</summary>
    [JsonProperty("cs")] public readonly ReactiveValue<int> Season = new(-1);

    /// <summary>Of the treasure that winds like a snake.</summary>
    [JsonProperty("cts")] public readonly ReactiveValue<int> SnakeTier = new();

    /// <summary>-1 before the first season.</summary>
    [JsonProperty("css")] public readonly ReactiveValue<int> SnakeSeason = new(-1);

    /// <summary>How many the player had taken when a season ended for him, by its number. A clock that is set back brings him there again.</summary>
    [JsonProperty("cl")] public readonly ReactiveDictionary<int, int> Left = [];

    [JsonProperty("csl")] public readonly ReactiveDictionary<int, int> SnakeLeft = [];

    public override string StorageKey => "etevent";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Tier, Season, SnakeTier, SnakeSeason, Left, SnakeLeft);

    public override void ResetToDefaults()
    {
        (Tier.Value, Season.Value, SnakeTier.Value, SnakeSeason.Value) = (0, -1, 0, -1);
        Left.Clear();
        SnakeLeft.Clear();
    }
}
