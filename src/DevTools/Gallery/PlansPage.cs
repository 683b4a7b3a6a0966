using Engine;
using Game.Shop;
using Game.Startup;
using SVCore;

namespace DevTools.Gallery;

/// <summary>The offer of quieter plans.</summary>
static class PlansPage
{
    [DrawnAs("plans")]
    static void Show() => ShowAsync().Forget();

    static async Task ShowAsync()
    {
        GameProgram.Start();
        await Wait.Until(static () => StatesManager.IsSettled);
        CoreHub.States.Open<NoAdsOfferState>();
    }
}
