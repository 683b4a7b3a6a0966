using Engine;
using Game.Level;
using Game.Models;
using Game.Shop;
using Game.Ui;
using Services.Ads;
using SVCore;

namespace Game.Tests.Ui;

public sealed class ExtraLivesTests : StartedGameTest
{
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
        CoreHub.States.Open<ExtraLivesState>(new ExtraLivesData(pauseGame: true, () =>
        {
            goesOn++;
            CoreHub.States.SwitchToMainMenu(addToStack: true);
        }));
        GameLoop.Play(1);
        Assert.Equal(0, Time.Scale);
        CoreHub.ContextManager.Get<UIExtraLivesContext>().RefillForCoins();
        GameLoop.Play(1);
        Assert.Equal((lives, coinsLeft), (Player.Lives.Value, Purse.GetBalance(CurrencyTypeEnum.Soft)));
        var isBought = lives == 5;
        Assert.Equal((isBought ? 1 : 0, isBought, !isBought, isBought ? 1 : 0), (goesOn, IsIn<MainMenuState>(), IsIn<InAppShopState>(), Time.Scale));
        Assert.Empty(Errors);
    }

    [Fact]
    public void When_all_lives_have_grown_back_nothing_is_sold_and_the_window_stays()
    {
        Player.AddLives(-1, GenericOperationSource.Unknown);
        CoreHub.States.Open<ExtraLivesState>();
        GameLoop.Play(1);
        var price = CoreHub.ContextManager.Get<UIExtraLivesContext>().Transform.Find("Panel/Buttons/Buy")!.SceneObject;
        Assert.True(price.IsActive);
        Player.AddLife(GenericOperationSource.Unknown);
        GameLoop.Play(1);
        Assert.Equal((false, true), (price.IsActive, IsIn<ExtraLivesState>()));
    }

    [Fact]
    public void Who_takes_no_lives_finds_his_defeat_as_he_left_it()
    {
        StartLevel(1, 5);
        WaitForPlay();
        Window<GameSessionContext>().FinishLevel("test", LevelEndReason.RunOutMainTime);
        WaitFor<SecondChanceState>();
        GameLoop.Play(3);
        Press(Key.Escape);
        WaitFor<LevelResultState>();
        var help = Window<UILevelFailedContext>().GetAllInChildren<Text>().Find(static text => text.Name == "Help")!;
        var words = help.Content;
        Player.AddLives(-Player.Lives.Value, GenericOperationSource.Unknown);
        TapButton<UILevelFailedContext>("Restart");
        WaitFor<ExtraLivesState>();
        Press(Key.Escape);
        WaitFor<LevelResultState>();
        Assert.Equal(words, help.Content);
    }

    /// <summary>Who has to wait for the advertisement gets one life too, and only once he has seen it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_advertisement_brings_one_life(bool isReady)
    {
        if (!isReady)
            AdsManager.Instance.AdsDebugMode = AdsAvailabilityModeEnum.ForceDisable;
        GameLoop.Play(6);
        Player.AddLives(-3, GenericOperationSource.Unknown);
        CoreHub.States.Open<ExtraLivesState>();
        GameLoop.Play(1);
        CoreHub.ContextManager.Get<UIExtraLivesContext>().OnClickRefillForAd();
        GameLoop.Play(1);
        if (!isReady)
        {
            Assert.True(IsIn<UnavailableAdState>());
            CoreHub.ContextManager.Get<UIUnavailableAdContext>().OnClickShowAd();   // there is none yet
            GameLoop.Play(1);
            Assert.True(IsIn<UnavailableAdState>());
            AdsManager.Instance.AdsDebugMode = AdsAvailabilityModeEnum.Unchanged;
            CoreHub.ContextManager.Get<UIUnavailableAdContext>().OnClickShowAd();
            GameLoop.Play(1);
        }
        Assert.Equal((true, 2), (AdsManager.Instance.IsAdOpen.Value, Player.Lives.Value));
        GameLoop.Play(6);
        Assert.Equal((false, 3, true), (AdsManager.Instance.IsAdOpen.Value, Player.Lives.Value, IsIn<MainMenuState>()));
        Assert.Equal(1, Time.Scale);
        Assert.Empty(Errors);
    }
}
