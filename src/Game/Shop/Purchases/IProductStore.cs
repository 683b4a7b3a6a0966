namespace Game.Shop;

/// <summary>Whoever sells products for money.</summary>
public interface IProductStore
{
    /// <summary>None when it does not sell the product.</summary>
    StoreProductInfo? GetInfo(IAPRecord product);

    /// <summary>None unless the player has paid.</summary>
    Task<StoreReceipt?> BuyAsync(IAPRecord product);
}

/// <summary>By which the store proves that a product was paid for.</summary>
/// <param name="OrderId">The same purchase as the player's bill names it.</param>
public sealed record StoreReceipt(string TransactionId, string OrderId, string Text);

/// <summary>Something was bought for money.</summary>
public sealed record ProductPurchase(string StoreProductId, StoreProductInfo? Info, StoreReceipt Receipt);
