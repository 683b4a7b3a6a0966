using System.Linq;
using DevTools.Gallery;
using Engine;
using Game.Config;
using Game.Models;
using Game.Tests;
using Game.Ui;
using SVCore;

namespace DevTools.Tests;

/// <summary>What comes by itself lies over something for which the player was just reaching.</summary>
public sealed class UnaskedWindowTests : StartedGameTest
{
    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    [Fact]
    public void A_window_that_comes_by_itself_hears_nobody_in_its_first_second()
    {
        var windows = WindowsPage.FindWindows().Where(static window => window is not RestaurantsPreviewState);   // which only the player opens
        ReturnToMenu();
        var places = Window<UIMainMenuContext>().GetAllInChildren<Button>().Where(static button => button.Name is "Enhancements" or "Shop")
            .Append(Window<UIMainMenuPlayButtonContext>().GetInChildren<Button>()!).Select(PlaceOf).ToArray();
        Assert.Equal(3, places.Length);
        List<string> faults = [];
        foreach (var window in windows)
            foreach (var place in places)
            {
                WindowsPage.Prepare(window);
                var (coins, diamonds) = (Purse.GetBalance(CurrencyTypeEnum.Soft), Purse.GetBalance(CurrencyTypeEnum.Hard));
                CoreHub.States.SwitchUnasked(() => CoreHub.States.Switch(window, addToStack: true));
                PlayUntil(() => CoreHub.States.Current == window, 0.02);
                Press(Key.Enter);
                Press(Key.Escape);
                GameLoop.Play(0.6);
                Tap(place, 1);
                if (CoreHub.States.Current != window)
                    faults.Add($"{window.Name} leads to {CoreHub.States.Current}");
                if ((coins, diamonds) != (Purse.GetBalance(CurrencyTypeEnum.Soft), Purse.GetBalance(CurrencyTypeEnum.Hard)))
                    faults.Add($"{window.Name} has sold something");
                ReturnToMenu();
            }
        Assert.True(faults.Count == 0, string.Join("\n", faults.Distinct()));
    }
}
