using System.Linq;
using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Benchmarks.Services;

// The records of a player who owns everything up to the sixth restaurant, with as many entries as the game has.

public sealed class PlayerRecord : StoredDataRecord<PlayerRecord>
{
    [JsonProperty("lv")] public readonly ReactiveValue<int> Lives = new();
    [JsonProperty("name")] public readonly ReactiveValue<string> Name = new("");
    [JsonProperty("wlt")] public readonly ReactiveDictionary<DayOfWeek, ReactiveValue<int>> Wallet = [];
    [JsonProperty("bsts")] public readonly ReactiveDictionary<string, int> Boosts = [];

    [JsonProperty("flags")]
    public readonly ReactiveValue<bool>[] Flags = [.. Enumerable.Range(0, 12).Select(static _ => new ReactiveValue<bool>())];

    public override string StorageKey => "player";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Lives, Name, Wallet, Boosts);

    public override void ResetToDefaults()
    {
        foreach (var day in Enum.GetValues<DayOfWeek>())
            Wallet[day] = new(12345);
        for (var i = 0; i < 30; i++)
            Boosts[$"boost-{i}"] = i;
    }
}

public readonly record struct Upgrade(int Level, int SeenLevel, int State, DateTime Start, DateTime End, TimeSpan Shortening);

public sealed class EquipmentRecord : StoredDataRecord<EquipmentRecord>
{
    [JsonProperty("enhancements")] public readonly ReactiveDictionary<string, Upgrade> Upgrades = [];
    [JsonProperty("tables")] public readonly ReactiveDictionary<string, DateTime> Tables = [];

    public override string StorageKey => "equipment";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Upgrades, Tables);

    public override void ResetToDefaults()
    {
        var day = new DateTime(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);
        for (var i = 0; i < 85; i++)
            Upgrades[Guid.NewGuid().ToString("N")] = new(3, 3, 0, day, day.AddHours(i), TimeSpan.FromMinutes(i));
        for (var i = 0; i < 40; i++)
            Tables[Guid.NewGuid().ToString("N")] = day.AddHours(i);
    }
}

public sealed class OutfitRecord : StoredDataRecord<OutfitRecord>
{
    [JsonProperty("owned")] public readonly ReactiveList<string> Owned = [];
    [JsonProperty("worn")] public readonly ReactiveDictionary<string, string> Worn = [];

    public override string StorageKey => "outfit";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Owned, Worn);

    public override void ResetToDefaults()
    {
        for (var i = 0; i < 256; i++)
            Owned.Add($"administrator-shirt-{i}");
        for (var i = 0; i < 16; i++)
            Worn[$"slot-{i}"] = $"administrator-shirt-{i}";
    }
}

public sealed class ProgressRecord : StoredDataRecord<ProgressRecord>
{
    [JsonProperty("progress")] public readonly ReactiveList<int> Restaurants = [];
    [JsonProperty("steps")] public readonly ReactiveDictionary<string, int> Steps = [];

    public override string StorageKey => "progress";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Restaurants, Steps);

    public override void ResetToDefaults()
    {
        for (var i = 0; i < 6; i++)
            Restaurants.Add(40);
        for (var i = 0; i < 150; i++)
            Steps[$"tutorial-or-event-step-{i}"] = i;
    }
}
