namespace Game.Shop;

/// <summary>Whoever sells products for money.</summary>
public interface IProductStore
{
    /// <summary>None when it does not sell the product.</summary>
    StoreProductInfo? GetInfo(IAPRecord product);

    /// <summary>True only when the player has paid.</summary>
    Task<bool> BuyAsync(IAPRecord product);
}
