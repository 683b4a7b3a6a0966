using Engine;
using Game.Models;
using SVCore;

namespace Game.Shop;

/// <summary>Leads players who cannot pay to the shop, and from there back to where they were.</summary>
public sealed class NotEnoughCurrencyHandler(StatesManager states, bool pauseOnPurchase)
{
    public void Handle(CurrencyAmount missing, Transform? target = null)
    {
        states.Open<InAppShopState>(new InAppShopState.StateData { PauseGame = pauseOnPurchase, Missing = missing.Currency });
    }
}
