using System.Linq;
using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;
using SVCore;

namespace Services.Tests.Storage;

public sealed class Purse : StoredDataRecord<Purse>
{
    [JsonProperty("coins")] public readonly ReactiveValue<int> Coins = new();
    [JsonProperty("gifts")] public readonly ReactiveDictionary<string, int> Gifts = [];

    /// <summary>A program that is a version ahead.</summary>
    public static int NewestVersion { get; set; } = 1;

    public override string StorageKey => "purse";

    public override int Version => NewestVersion;

    protected override IObservable<Unit> FieldChanges => ChangesOf(Coins, Gifts);

    public override void ResetToDefaults()
    {
        Coins.Value = 100;
        Gifts.Clear();
    }
}

public sealed class Wardrobe : StoredDataRecord<Wardrobe>
{
    [JsonProperty("clothes")] public readonly ReactiveList<string> Clothes = [];

    public override string StorageKey => "wardrobe";

    public override int Version => Purse.NewestVersion;

    protected override IObservable<Unit> FieldChanges => ChangesOf(Clothes);

    public override void ResetToDefaults() => Clothes.Clear();
}

/// <summary>Is copied and not written down on the main thread.</summary>
public sealed class Diary : StoredDataRecord<Diary>, ISnapshotCopyable<Diary>
{
    [JsonProperty("days")] public readonly ReactiveDictionary<string, long> Days = [];

    public override string StorageKey => "diary";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Days);

    public override void ResetToDefaults() => Days.Clear();

    public void CopyTo(Diary target)
    {
        foreach (var (name, time) in Days)
            target.Days.Add(name, time);
    }

    public void Clear() => Days.Clear();
}

/// <summary>Fails wherever it is asked for something.</summary>
public sealed class Stubborn : StoredDataRecord<Stubborn>
{
    [JsonProperty("mood")] public readonly ReactiveValue<int> Mood = new();

    public int Refusals { get; private set; }

    [JsonProperty("wish")] public int Wish => throw new InvalidOperationException($"No, for the {++Refusals}. time");

    public override string StorageKey => "stubborn";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Mood);

    public override void ResetToDefaults() => Mood.Value = 0;

    protected override void OnAfterLoad() => throw new InvalidOperationException("No");
}

/// <summary>A game that consists of its saves.</summary>
sealed class SavesRoot(string folder, params Type[] records) : UpdateNode
{
    public StorageNode Storage { get; private set; } = null!;

    protected override void OnConstruct() =>
        AddNode(Storage = new(Container, records.DefaultIfEmpty(typeof(Purse)).ToArray(), folder));
}
