namespace Game.Shop;

/// <summary>A store that sells products for money.</summary>
public interface IProductStore
{
    /// <summary>What the store says about a product; none when it does not sell it.</summary>
    StoreProductInfo? GetInfo(IAPRecord product);

    /// <summary>Lets the player buy a product. There is no receipt unless he has paid.</summary>
    Task<StoreReceipt?> BuyAsync(IAPRecord product);
}

/// <summary>The store's proof that a product was paid for.</summary>
/// <param name="OrderId">The name of the purchase on the player's bill.</param>
public sealed record StoreReceipt(string TransactionId, string OrderId, string Text);

/// <summary>A product that was bought for money.</summary>
public sealed record ProductPurchase(string StoreProductId, StoreProductInfo? Info, StoreReceipt Receipt);
