using System.Reactive;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Background;
using Game.Config;
using SVCore;
using Varnholt.Tools.EnumExtensions;

namespace Game.Models;

/// <summary>
/// What the waiter and the administrator wear, try on and own. What they wear is saved only by <see cref="StoreEquippedItems"/>;
/// until then it can be taken back. Everybody who draws one of them asks here, and hears of each change.
/// </summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class OutfitModel : BaseModel
{
    [InjectMark] readonly OutfitSaveData _record = null!;

    readonly Wardrobe _waiter = new(), _admin = new();
    readonly CompositeDisposable _subscriptions = [];

    /// <summary>The clothes of one character.</summary>
    sealed class Wardrobe
    {
        public Wardrobe() => Changes = ((IChanging)Equipped).Changed.Merge(((IChanging)Preview).Changed);

        public ReactiveDictionary<OutfitSlot, OutfitItem> Equipped { get; } = [];

        public ReactiveDictionary<OutfitSlot, OutfitItem> Preview { get; } = [];

        public IObservable<Unit> Changes { get; }

        public OutfitCatalog Catalog { get; set; } = new();

        public ReactiveDictionary<OutfitSlot, string?> Saved { get; set; } = [];

        public ReactiveList<string> Owned { get; set; } = [];

        public OutfitItem? FindSaved(OutfitSlot slot) =>
            Saved.TryGetValue(slot, out var id) && !string.IsNullOrEmpty(id) ? Catalog.GetItem(id) : null;
    }

    Wardrobe Of(AgentType character) => character switch
    {
        AgentType.Waiter => _waiter,
        AgentType.Admin => _admin,
        _ => throw new ArgumentOutOfRangeException(nameof(character), character, "Nobody like that has clothes."),
    };

    /// <summary>The number of the skin's colour, counted from 1; 0 when none is chosen.</summary>
    public int GetSkinColor(AgentType character) =>
        Of(character).Equipped.TryGetValue(OutfitSlot.Skin, out var skin) && skin is OutfitColorItem color ? color.ColorIndex : 0;

    public bool HasSkinColor(AgentType character) => GetSkinColor(character) != 0;

    public OutfitCatalog GetCatalog(AgentType character) => Of(character).Catalog;

    public IReadOnlyList<OutfitSlot> GetSlots(AgentType character) => Of(character).Catalog.Slots;

    /// <summary>
    /// The piece that is seen in a slot: what the character wears, or else what is saved, or else the usual piece.
    /// Pieces that do not fit the colour of the skin are passed over.
    /// </summary>
    public OutfitItem? GetEquippedItem(AgentType character, OutfitSlot slot)
    {
        var wardrobe = Of(character);
        var color = GetSkinColor(character);
        if (wardrobe.Equipped.TryGetValue(slot, out var worn) && worn.FitsSkinColor(color))
            return worn;
        return wardrobe.FindSaved(slot) is { } saved && saved.FitsSkinColor(color) ? saved : GetDefaultItem(slot, color, wardrobe.Catalog);
    }

    /// <summary>The piece that the character tries on in a slot, if it fits the colour of the skin.</summary>
    public OutfitItem? GetPreviewItem(AgentType character, OutfitSlot slot) =>
        Of(character).Preview.TryGetValue(slot, out var item) && item.FitsSkinColor(GetSkinColor(character)) ? item : null;

    public bool IsOwned(OutfitItem item, AgentType character) => Of(character).Owned.Contains(item.Id);

    public bool IsAvailable(OutfitItem item, AgentType character) => item.IsDefault || IsOwned(item, character);

    public static OutfitItem? GetDefaultItem(OutfitSlot slot, int color, OutfitCatalog catalog)
    {
        foreach (var item in catalog.AllItems)
            if (item.Slot == slot && item.IsDefault && item.FitsSkinColor(color))
                return item;
        return null;
    }

    /// <summary>Tells whenever the character has to be drawn anew.</summary>
    public IObservable<Unit> ObserveOutfitChanges(AgentType character) => Of(character).Changes;

    public void Equip(OutfitItem item, AgentType character) => Of(character).Equipped[item.Slot] = item;

    public void SetPreview(OutfitItem item, AgentType character) => Of(character).Preview[item.Slot] = item;

    public void RemovePreview(AgentType character, OutfitSlot slot) => Of(character).Preview.Remove(slot);

    public void ClearPreview(AgentType character) => Of(character).Preview.Clear();

    public void AddOwnedItem(OutfitItem item, AgentType character)
    {
        if (!IsOwned(item, character))
            Of(character).Owned.Add(item.Id);
    }

    public void SaveEquipped(OutfitItem item, AgentType character) => Of(character).Saved[item.Slot] = item.Id;

    /// <summary>Saves what the character wears now.</summary>
    public void StoreEquippedItems(AgentType character)
    {
        foreach (var slot in GetSlots(character))
            if (GetEquippedItem(character, slot) is { } item)
                SaveEquipped(item, character);
    }

    protected override void OnStart() => Resolve();

    protected override void OnAfterGameRestart() => Resolve();

    void Resolve()
    {
        var config = AppServicesHost.GameConfig.Value;
        Resolve(_record, config?.WaiterOutfit ?? new(), config?.AdminOutfit ?? new());
    }

    public void Resolve(OutfitSaveData record, OutfitCatalog waiter, OutfitCatalog admin)
    {
        _waiter.Saved = record.WaiterEquipped;
        _waiter.Owned = record.WaiterOwned;
        _waiter.Catalog = waiter;
        _admin.Saved = record.AdminEquipped;
        _admin.Owned = record.AdminOwned;
        _admin.Catalog = admin;
        _subscriptions.Clear();
        foreach (var character in EnumTools<AgentType>.Values)
        {
            ValidateSaved(character);
            Follow(character);
        }
    }

    /// <summary>Replaces saved pieces that have left the catalogue by the usual ones.</summary>
    void ValidateSaved(AgentType character)
    {
        var wardrobe = Of(character);
        if (wardrobe.FindSaved(OutfitSlot.Skin) is not OutfitColorItem)
            ResetToDefaults(character);
        var color = wardrobe.FindSaved(OutfitSlot.Skin) is OutfitColorItem skin ? skin.ColorIndex : 0;
        foreach (var slot in (OutfitSlot[])[.. wardrobe.Saved.Keys])
            if (wardrobe.FindSaved(slot) == null)
                wardrobe.Saved[slot] = GetDefaultItem(slot, color, wardrobe.Catalog)?.Id;
    }

    void ResetToDefaults(AgentType character)
    {
        var wardrobe = Of(character);
        wardrobe.Saved.Clear();
        foreach (var item in wardrobe.Catalog.AllItems)
            if (item.IsDefault)
                SaveEquipped(item, character);
        foreach (var slot in EnumTools<OutfitSlot>.Values)
            if (!wardrobe.Saved.ContainsKey(slot))
                wardrobe.Saved.Add(slot, null);
    }

    /// <summary>Dresses a character as the save says, now and whenever another save takes its place.</summary>
    void Follow(AgentType character)
    {
        var wardrobe = Of(character);
        foreach (var (slot, id) in wardrobe.Saved)
            Wear(slot, id);
        _subscriptions.Add(wardrobe.Saved.Cleared.Subscribe(_ =>
        {
            wardrobe.Equipped.Clear();
            if (wardrobe.Saved.Count == 0)
                ResetToDefaults(character);
        }));
        _subscriptions.Add(wardrobe.Saved.Added.Subscribe(added => Wear(added.Key, added.Value)));
        _subscriptions.Add(wardrobe.Saved.Replaced.Subscribe(replaced => Wear(replaced.Key, replaced.New)));
        _subscriptions.Add(wardrobe.Saved.Removed.Subscribe(removed =>
        {
            if (wardrobe.Equipped.TryGetValue(removed.Key, out var worn) && worn.Id == removed.Value)
                wardrobe.Equipped.Remove(removed.Key);
        }));

        void Wear(OutfitSlot slot, string? id)
        {
            if (!string.IsNullOrEmpty(id) && wardrobe.Catalog.GetItem(id) is { } item)
                wardrobe.Equipped[slot] = item;
        }
    }
}
