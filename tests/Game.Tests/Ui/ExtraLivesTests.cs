using Engine;
using Game.Models;
using Game.Shop;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace Game.Tests.Ui;

public sealed class ExtraLivesTests : GameTest
{
    public ExtraLivesTests()
    {
        GameProgram.Start();
        for (var i = 0; i < 100 && !IsIn<MainMenuState>(); i++)
            GameLoop.Play(0.1);
        GameLoop.Play(1);
    }

    static PlayerModel Player => CoreHub.Models.Get<PlayerModel>();

    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    static bool IsIn<T>() where T : BaseState => CoreHub.Core is { States: { } states } && states.IsCurrentAndIdle<T>();

    [Theory]
    [InlineData(500, 5, 410)]   // three of them, at 30 coins each
    [InlineData(89, 2, 89)]
    public void Missing_lives_are_bought_together_or_not_at_all(int coins, int lives, int coinsLeft)
    {
        Player.AddLives(-3, GenericOperationSource.Unknown);
        Purse.SetBalance(CurrencyTypeEnum.Soft, coins, GenericOperationSource.Unknown);
        var goesOn = 0;
        CoreHub.States.SetStateData<ExtraLivesState>(new ExtraLivesData(pauseGame: true, () =>
        {
            goesOn++;
            CoreHub.States.SwitchToMainMenu(addToStack: true);
        }));
        CoreHub.States.Switch<ExtraLivesState>(addToStack: true);
        GameLoop.Play(1);
        Assert.Equal(0, Time.Scale);
        CoreHub.ContextManager.Get<UIExtraLivesContext>().RefillForCoins();
        GameLoop.Play(1);
        Assert.Equal((lives, coinsLeft), (Player.Lives.Value, Purse.GetBalance(CurrencyTypeEnum.Soft)));
        var isBought = lives == 5;
        Assert.Equal((isBought ? 1 : 0, isBought, !isBought, isBought ? 1 : 0), (goesOn, IsIn<MainMenuState>(), IsIn<InAppShopState>(), Time.Scale));
        Assert.Empty(Errors);
    }
}
