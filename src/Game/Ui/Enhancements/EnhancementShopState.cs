using SVCore;

namespace Game.Ui;

/// <summary>The player looks what his restaurant could have.</summary>
public sealed class EnhancementShopState : BaseRestorableState
{
    /// <param name="enhancementId">Shown first; empty for whatever fits best.</param>
    public sealed class ShopData(string enhancementId = "") : RestorableStateData
    {
        /// <summary>Who comes back from elsewhere finds what he looked at.</summary>
        public string EnhancementId { get; set; } = enhancementId;
    }

    public ShopData? Data => RawData as ShopData;

    protected override void CreateDefaultData() => SetData(new ShopData());

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<UIEnhancementShopContext>();
    }

    protected override void OnEnableState()
    {
        base.OnEnableState();
        Activate<UIEnhancementShopContext>();
    }

    protected override void OnDisableState()
    {
        Deactivate<UIEnhancementShopContext>();
        base.OnDisableState();
    }
}
