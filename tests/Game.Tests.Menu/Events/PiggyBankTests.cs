using Game.Clients;
using Game.Events;
using Game.Models;
using Game.Progression;
using Game.Shop;
using Game.Ui;
using SVCore;

namespace Game.Tests.Events;

public sealed class PiggyBankTests : StartedGameTest
{
    static PiggyBankModel Bank => CoreHub.Models.Get<PiggyBankModel>();

    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    /// <summary>The menu of somebody who has seen everything else.</summary>
    static void ShowMenu(LevelId level)
    {
        Bank.MarkWindowShown();
        CoreHub.Models.Get<CandyEventModel>().IntroShown.Value = true;
        CoreHub.Models.Get<PlayerModel>().EnhancementShopVisited.Value = true;
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(level));
        CoreHub.States.Get<MainMenuState>().Restart();
        CoreHub.States.SwitchToMainMenu();
    }

    [Fact]
    public void It_never_holds_more_than_fits_in()
    {
        Bank.SetStored(Bank.Max - 100);
        Bank.AddPending(70, GenericOperationSource.LevelCompleted);
        Bank.AddPending(70, GenericOperationSource.LevelCompleted);
        Assert.Equal(100, Bank.PendingAmount);
        Bank.ApplyPending();
        Assert.Equal((Bank.Max, 0), (Bank.StoredAmount, Bank.PendingAmount));

        Bank.SetStored(Bank.Max + 500);   // it was larger once
        Bank.AddPending(70, GenericOperationSource.LevelCompleted);
        Assert.Equal(0, Bank.PendingAmount);
    }

    /// <summary>The first coins come with the level before, so that it is not empty when the player first sees it.</summary>
    [Theory]
    [InlineData(13, false)]
    [InlineData(14, true)]
    public void It_is_there_from_its_level_on(int wonLevel, bool isThere)
    {
        var earnings = new LevelEarningsLedger();
        earnings.SoftRewards.Add(100, GenericOperationSource.EarnedBucksBonus);
        LevelEventGains.Add(new() { Level = new(1, wonLevel), Sender = "", Earnings = earnings, Rewards = new(), IsCompleted = true });
        Assert.Equal((isThere, isThere), (Bank.IsOpenIn(new(1, wonLevel + 1)), Bank.PendingAmount > 0));
        Assert.Contains(Bank.FindLot()!.Rewards, static reward => reward.Reward is PiggyBankRewardConfig);
    }

    [Fact]
    public void It_reminds_when_it_can_be_opened_and_then_only_when_it_is_full()
    {
        var level = new LevelId(1, 20);
        Bank.SetStored(Bank.Min - 1);
        Assert.False(Bank.ShouldRemind(level));
        Bank.SetStored(Bank.Min);
        Assert.True(Bank.ShouldRemind(level));
        Bank.SetReminderLevel(level);
        Assert.False(Bank.ShouldRemind(level));

        Bank.SetStored(Bank.Max);
        Assert.False(Bank.ShouldRemind(new(1, 34)));
        Assert.True(Bank.ShouldRemind(new(1, 35)));   // fifteen levels later
        Bank.Break();
        Bank.SetStored(Bank.Min);
        Assert.True(Bank.ShouldRemind(level));
    }

    [Fact]
    public void The_player_gets_all_that_is_in_it_once_however_often_he_taps()
    {
        ShowMenu(new(2, 1));
        WaitFor<MainMenuState>();
        Bank.SetStored(600);
        Bank.AddPending(50, GenericOperationSource.LevelCompleted);
        CoreHub.States.Open<PiggyBankState>();
        WaitFor<PiggyBankState>();
        Purse.SetBalance(CurrencyTypeEnum.Soft, 10, GenericOperationSource.Unknown);
        Purse.SetBalance(CurrencyTypeEnum.Hard, 60, GenericOperationSource.Unknown);

        Window<UIPiggyBankContext>().BuyRequest();
        Window<UIPiggyBankContext>().BuyRequest();
        WaitFor<RewardState>();
        Assert.Equal((660, 35), (Purse.GetBalance(CurrencyTypeEnum.Soft), Purse.GetBalance(CurrencyTypeEnum.Hard)));
        Assert.Equal("650", CoreHub.States.Get<RewardState>().GetData().Entries[0].Reward.AmountText);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_cannot_pay_keeps_his_piggy_bank_and_is_led_to_the_shop()
    {
        ShowMenu(new(2, 1));
        WaitFor<MainMenuState>();
        Bank.SetStored(900);
        CoreHub.States.Open<PiggyBankState>();
        WaitFor<PiggyBankState>();
        Purse.SetBalance(CurrencyTypeEnum.Hard, 0, GenericOperationSource.Unknown);
        Window<UIPiggyBankContext>().BuyRequest();
        WaitFor<InAppShopState>();
        Assert.Equal(900, Bank.StoredAmount);
    }

    /// <summary>The coins fall in first; only then the window shows itself, and it does so once.</summary>
    [Fact]
    public void In_the_menu_won_coins_fall_in_before_it_asks_to_be_opened()
    {
        Bank.SetStored(Bank.Min - 10);
        Bank.AddPending(30, GenericOperationSource.LevelCompleted);
        ShowMenu(new(1, 16));
        WaitFor<PiggyBankState>();
        Assert.Equal((Bank.Min + 20, 0), (Bank.StoredAmount, Bank.PendingAmount));
        Window<UIPiggyBankContext>().Back();
        WaitFor<MainMenuState>();
        Engine.GameLoop.Play(5);
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
        Assert.Empty(Errors);
    }
}
