using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace HastyPlayer;

public sealed class PurseData : StoredDataRecord<PurseData>
{
    public const int AtFirst = 1_000_000_000;

    [JsonProperty("coins")] public readonly ReactiveValue<int> Coins = new();

    public override string StorageKey => "purse";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Coins);

    public override void ResetToDefaults() => Coins.Value = AtFirst;
}
