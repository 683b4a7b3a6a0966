using System.Globalization;
using Game.Ui;
using SVCore;

namespace Game.Shop;

/// <summary>Stands in where there is no store: it says what a product would cost, asks whether to take it, and takes no money.</summary>
public sealed class TestStore : IProductStore
{
    public StoreProductInfo? GetInfo(IAPRecord product) =>
        product.Id == "" ? null : new($"TEST {product.NormalizedEurPrice.ToString("0.00", CultureInfo.InvariantCulture)} €", product.Id, "", "EUR", product.NormalizedEurPrice);

    public async Task<StoreReceipt?> BuyAsync(IAPRecord product)
    {
        var answer = await Dialogs.AskAsync(LocKeys.UI.WindowInAppShopTestPurchase.Localize(GetInfo(product)?.PriceText), [LocKeys.Common.Yes.Localize(), LocKeys.Common.No.Localize()],
            pauseGame: CoreHub.PauseManager.IsPaused);   // the shop lies over a level
        return answer == 0 ? new($"TEST-{Guid.NewGuid()}", "TEST", "TEST") : null;
    }
}
