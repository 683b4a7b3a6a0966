using System.Linq;
using System.Reactive;
using Game.Config;
using Game.Models;
using SVCore;

namespace Game.Shop;

/// <summary>Lets the window with the clothes read and change what the staff wears.</summary>
public sealed class OutfitShopContext : BaseDataContext
{
    [InjectMark] readonly OutfitModel _outfit = null!;
    [InjectMark] readonly PurchaseContext _purchases = null!;

    /// <summary>True when this character has a skin. Without one no clothes fit.</summary>
    public bool IsOutfitValid(AgentType character) => _outfit.HasSkinColor(character);

    public OutfitCatalog GetCatalog(AgentType character) => _outfit.GetCatalog(character);

    public OutfitItem? GetPreviewOrEquippedItemInSlot(AgentType character, OutfitSlot slot) =>
        _outfit.GetPreviewItem(character, slot) ?? _outfit.GetEquippedItem(character, slot);

    public OutfitItem? GetEquippedItemInSlot(AgentType character, OutfitSlot slot) => _outfit.GetEquippedItem(character, slot);

    public IReadOnlyList<OutfitSlot> GetAvailableSlots(AgentType character) => _outfit.GetSlots(character);

    /// <summary>The colour of the skin, counted from 1; 0 when none is chosen.</summary>
    public int GetSkinColor(AgentType character) => _outfit.GetSkinColor(character);

    public IObservable<Unit> ObserveOutfitChanges(AgentType character) => _outfit.ObserveOutfitChanges(character);

    public bool IsItemAvailable(OutfitItem item, AgentType character) => _outfit.IsAvailable(item, character);

    /// <summary>True for pieces that fit the colour of the skin. A hidden one is listed only when the player has it.</summary>
    public bool IsItemVisible(OutfitItem item, AgentType character) =>
        item.FitsSkinColor(_outfit.GetSkinColor(character)) && (item.IsVisible || _outfit.IsAvailable(item, character));

    /// <summary>True when the player can pay for a piece that he does not have.</summary>
    public bool CanBuyAny => HasPieceInReach(AgentType.Waiter) || HasPieceInReach(AgentType.Admin);

    bool HasPieceInReach(AgentType character) => GetCatalog(character).AllItems
        .Any(item => !item.Price.IsFree && item.CanAfford() && !IsItemAvailable(item, character) && IsItemVisible(item, character));

    public void Preview(OutfitItem item, AgentType character) => _outfit.SetPreview(item, character);

    public void ResetPreviewCompletely(AgentType character) => _outfit.ClearPreview(character);

    public void EquipAndResetPreview(OutfitItem item, AgentType character)
    {
        _outfit.Equip(item, character);
        _outfit.RemovePreview(character, item.Slot);
    }

    /// <summary>Buys a piece without putting it on.</summary>
    /// <param name="result">Told whether the player has the piece now.</param>
    public void Purchase(OutfitItem item, Action<bool>? result) =>
        _purchases.BuyAndRedeem(item, GenericOperationSource.OutfitShop, _ => result?.Invoke(true), _ => result?.Invoke(false));

    /// <summary>Saves what the staff wears now.</summary>
    public void StoreEquippedItems()
    {
        _outfit.StoreEquippedItems(AgentType.Admin);
        _outfit.StoreEquippedItems(AgentType.Waiter);
    }
}
