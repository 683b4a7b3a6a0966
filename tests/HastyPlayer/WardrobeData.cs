using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace HastyPlayer;

public sealed class WardrobeData : StoredDataRecord<WardrobeData>
{
    /// <summary>Every piece has cost a coin.</summary>
    [JsonProperty("pieces")] public readonly ReactiveValue<int> Pieces = new();

    /// <summary>The newest of them, so that the file is as large as that of a long game.</summary>
    [JsonProperty("newest")] public readonly ReactiveList<string> Newest = [];

    public override string StorageKey => "wardrobe";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Pieces, Newest);

    public override void ResetToDefaults()
    {
        Pieces.Value = 0;
        Newest.Clear();
    }
}
