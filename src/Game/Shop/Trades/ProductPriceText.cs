namespace Game.Shop;

/// <summary>The price of a product as the store writes it.</summary>
public static class ProductPriceText
{
    const string Unknown = "-";

    public static bool HasStoreInfo(IAPRecord record) => record.StoreInfo != null;

    public static string Text(IAPRecord record) => string.IsNullOrEmpty(record.StoreInfo?.PriceText) ? Unknown : record.StoreInfo.PriceText;
}

/// <summary>What the store says about a product.</summary>
public sealed record StoreProductInfo(string PriceText, string Title, string Description, string CurrencyCode, double Price);
