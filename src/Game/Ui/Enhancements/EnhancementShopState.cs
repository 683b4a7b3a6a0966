using SVCore;

namespace Game.Ui;

/// <summary>The kitchen, where the player buys upgrades.</summary>
public sealed class EnhancementShopState : RestorableWindowState<UIEnhancementShopContext>
{
    /// <param name="enhancementId">The upgrade that is shown first. If it is empty, the shop chooses the one that helps most.</param>
    public sealed class ShopData(string enhancementId = "") : RestorableStateData
    {
        /// <summary>The upgrade at which the player looked last. He finds it again when he comes back from elsewhere.</summary>
        public string EnhancementId { get; set; } = enhancementId;

        /// <summary>True when the player has paid for something during this visit.</summary>
        public bool HasPaid { get; set; }
    }

    public ShopData? Data => RawData as ShopData;

    protected override void CreateDefaultData() => SetData(new ShopData());
}
