using System.Reactive;
using Engine;
using Engine.Streams;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Models;

/// <summary>The player's equipment: how far its upgrades are, and which tables are locked.</summary>
public sealed class EquipmentData : StoredDataRecord<EquipmentData>
{
    [JsonProperty("enhancements")] readonly ReactiveDictionary<string, EnhancementUpgradeState> _enhancements = [];
    [JsonProperty("tables")] readonly ReactiveDictionary<string, TableState> _tables = [];
    readonly Dictionary<string, IReadOnlyReactiveValue<EnhancementUpgradeState>> _observedEnhancements = [];
    readonly Dictionary<string, IReadOnlyReactiveValue<TableState>> _observedTables = [];

    public override string StorageKey => "equipment";

    protected override IObservable<Unit> FieldChanges => ChangesOf(_enhancements, _tables);

    /// <summary>An upgrade that is not saved has not begun.</summary>
    public IReadOnlyReactiveValue<EnhancementUpgradeState> ObserveEnhancementState(string id) =>
        Observe(_observedEnhancements, _enhancements, id, EnhancementUpgradeState.Default);

    public void SetEnhancementState(string id, EnhancementUpgradeState state)
    {
        if (!_enhancements.TryGetValue(id, out var present) || present != state)
            _enhancements[id] = state;
    }

    /// <summary>A table that is not saved is open.</summary>
    public IReadOnlyReactiveValue<TableState> ObserveTableState(string id) => Observe(_observedTables, _tables, id, default);

    public void SetTableState(string id, TableState state) => _tables[id] = state;

    public override void ResetToDefaults()
    {
        _enhancements.Clear();
        _tables.Clear();
        _observedEnhancements.Clear();
        _observedTables.Clear();
    }

    static IReadOnlyReactiveValue<T> Observe<T>(
        Dictionary<string, IReadOnlyReactiveValue<T>> observed, ReactiveDictionary<string, T> saved, string id, T otherwise)
    {
        if (observed.TryGetValue(id, out var known))
            return known;
        var state = new ReactiveValue<T>(otherwise);
        var replaced = saved.Replaced.Where(change => change.Key == id);
        saved.CountValue.Select(static _ => Unit.Default)
            .Merge(replaced.Select(static _ => Unit.Default))
            .Subscribe(_ => state.Value = saved.TryGetValue(id, out var present) ? present : otherwise);
        observed.Add(id, state);
        return state;
    }
}
