using System.Reactive;
using Game.Config;
using Game.Models;
using SVCore;

namespace Game.Shop;

/// <summary>How the window with the clothes reads and changes what the staff wears.</summary>
public sealed class OutfitShopContext : BaseDataContext
{
    [InjectMark] readonly OutfitModel _outfit = null!;
    [InjectMark] readonly PurchaseContext _purchases = null!;

    /// <summary>He has a skin, without which nothing fits him.</summary>
    public bool IsOutfitValid(AgentType character) => _outfit.HasSkinColor(character);

    public OutfitCatalog GetCatalog(AgentType character) => _outfit.GetCatalog(character);

    public OutfitItem? GetPreviewOrEquippedItemInSlot(AgentType character, OutfitSlot slot) => _outfit.GetPreviewItem(character, slot) ?? _outfit.GetEquippedItem(character, slot);

    public OutfitItem? GetEquippedItemInSlot(AgentType character, OutfitSlot slot) => _outfit.GetEquippedItem(character, slot);

    public IReadOnlyList<OutfitSlot> GetAvailableSlots(AgentType character) => _outfit.GetSlots(character);

    /// <summary>Counted from 1; 0 when none is chosen.</summary>
    public int GetSkinColor(AgentType character) => _outfit.GetSkinColor(character);

    public IObservable<Unit> ObserveOutfitChanges(AgentType character) => _outfit.ObserveOutfitChanges(character);

    public bool IsItemAvailable(OutfitItem item, AgentType character) => _outfit.IsAvailable(item, character);

    /// <summary>What does not fit the colour of his skin is never listed, and what is hidden only when the player has it.</summary>
    public bool IsItemVisible(OutfitItem item, AgentType character) =>
        item.FitsSkinColor(_outfit.GetSkinColor(character)) && (item.IsVisible || _outfit.IsAvailable(item, character));

    public void Preview(OutfitItem item, AgentType character) => _outfit.SetPreview(item, character);

    public void ResetPreviewCompletely(AgentType character) => _outfit.ClearPreview(character);

    public void EquipAndResetPreview(OutfitItem item, AgentType character)
    {
        _outfit.Equip(item, character);
        _outfit.RemovePreview(character, item.Slot);
    }

    /// <summary>Does not put it on.</summary>
    /// <param name="result">Gets whether the player has it now.</param>
    public void Purchase(OutfitItem item, Action<bool>? result) =>
        _purchases.BuyAndRedeem(item, GenericOperationSource.OutfitShop, _ => result?.Invoke(true), _ => result?.Invoke(false));

    /// <summary>Keeps what both wear now.</summary>
    public void StoreEquippedItems()
    {
        _outfit.StoreEquippedItems(AgentType.Admin);
        _outfit.StoreEquippedItems(AgentType.Waiter);
    }
}
