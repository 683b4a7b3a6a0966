using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Events;

/// <summary>How many lots the player has taken from each of the two treasures.</summary>
public sealed class EndlessTreasureProgressData : StoredDataRecord<EndlessTreasureProgressData>
{
    /// <summary>How many lots the player has taken from the treasure that lies in a line.</summary>
    [JsonProperty("ct")] public readonly ReactiveValue<int> Tier = new();

    /// <summary>The season of the treasure that lies in a line, -1 before the first one.</summary>
    [JsonProperty("cs")] public readonly ReactiveValue<int> Season = new(-1);

    /// <summary>How many lots the player has taken from the treasure that winds like a snake.</summary>
    [JsonProperty("cts")] public readonly ReactiveValue<int> SnakeTier = new();

    /// <summary>The season of the treasure that winds like a snake, -1 before the first one.</summary>
    [JsonProperty("css")] public readonly ReactiveValue<int> SnakeSeason = new(-1);

    /// <summary>
    /// How many lots the player had taken from the line when a season ended for him, by its number. A clock that is set back brings him
    /// there again.
    /// </summary>
    [JsonProperty("cl")] public readonly ReactiveDictionary<int, int> Left = [];

    /// <summary>How many lots the player had taken from the snake when a season ended for him, by its number.</summary>
    [JsonProperty("csl")] public readonly ReactiveDictionary<int, int> SnakeLeft = [];

    public override string StorageKey => "etevent";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Tier, Season, SnakeTier, SnakeSeason, Left, SnakeLeft);

    public override void ResetToDefaults()
    {
        Tier.Value = 0;
        Season.Value = -1;
        SnakeTier.Value = 0;
        SnakeSeason.Value = -1;
        Left.Clear();
        SnakeLeft.Clear();
    }
}
