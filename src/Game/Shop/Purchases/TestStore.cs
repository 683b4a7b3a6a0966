using Game.Ui;
using SVCore;

namespace Game.Shop;

/// <summary>Takes the place of a store: it says what a product would cost, asks whether to take it, and takes no money.</summary>
public sealed class TestStore : IProductStore
{
    const int Yes = 1;   // the number of the answer

    public StoreProductInfo? GetInfo(IAPRecord product)
    {
        if (product.Id == "")
            return null;
        var price = product.NormalizedEurPrice;
        return new(LocKeys.UI.WindowInAppShopTestPrice.Localize(price), product.Id, "", "EUR", price);
    }

    public async Task<StoreReceipt?> BuyAsync(IAPRecord product)
    {
        var question = LocKeys.UI.WindowInAppShopTestPurchase.Localize(GetInfo(product)?.PriceText);
        var isInLevel = CoreHub.PauseManager.IsPaused;
        string[] answers = [LocKeys.Common.No.Localize(), LocKeys.Common.Yes.Localize()];
        var answer = await Dialogs.AskAsync(question, answers, pauseGame: isInLevel, place: CustomDialogState.Place.Low, recommended: Yes);
        return answer == Yes ? new($"TEST-{Guid.NewGuid()}", "TEST", "TEST") : null;
    }
}
