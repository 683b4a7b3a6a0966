using System.Reactive;
using Engine;
using Game.Config;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Models;

/// <summary>What the waiter and the administrator wear and own, by the ids of the pieces.</summary>
public sealed class OutfitSaveData : StoredDataRecord<OutfitSaveData>
{
    [JsonProperty("waiter")] public readonly ReactiveDictionary<OutfitSlot, string?> WaiterEquipped = [];
    [JsonProperty("admin")] public readonly ReactiveDictionary<OutfitSlot, string?> AdminEquipped = [];
    [JsonProperty("waiterOwned")] public readonly ReactiveList<string> WaiterOwned = [];
    [JsonProperty("adminOwned")] public readonly ReactiveList<string> AdminOwned = [];

    public override string StorageKey => "outfit";

    protected override IObservable<Unit> FieldChanges => ChangesOf(WaiterEquipped, AdminEquipped, WaiterOwned, AdminOwned);

    public override void ResetToDefaults()
    {
        WaiterEquipped.Clear();
        AdminEquipped.Clear();
        WaiterOwned.Clear();
        AdminOwned.Clear();
    }
}
