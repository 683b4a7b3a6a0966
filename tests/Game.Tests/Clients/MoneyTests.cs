using Game.Boosts;
using Game.Clients;
using Game.Config;
using Game.Models;
using Game.Tests.Level;

namespace Game.Tests.Clients;

public sealed class MoneyTests : LevelTest
{
    [Theory]
    [InlineData(PatiencePhase.Pink, 10)]
    [InlineData(PatiencePhase.Green, 10)]
    [InlineData(PatiencePhase.Yellow, 8)]   // 7.5, rounded up
    [InlineData(PatiencePhase.Red, 5)]
    public void A_guest_pays_less_the_longer_he_waits(PatiencePhase phase, int paid)
    {
        StartLevel();
        Assert.Equal(paid, Session.PriceCalculator.GetPrice(10, (int)phase));
        Modifiers.Add(new MultiplyModifier(2), ModifierKind.Price);
        Assert.Equal(2 * paid, Session.PriceCalculator.GetPrice(10, (int)phase));
        Assert.Equal(0, Session.PriceCalculator.GetWishPrice(new HeaterWarmUpWishStep(), (int)phase));
    }

    [Fact]
    public void The_rewards_of_a_level_are_paid_once()
    {
        var (ledger, wallet) = (new LevelEarningsLedger { UpgradeCurrency = CurrencyTypeEnum.UpgradePoint2 }, new Wallet());
        ledger.Earned.Add(500, GenericOperationSource.WishOrderCompleted);
        ledger.SoftRewards.Add(20, GenericOperationSource.EarnedBucksBonus);
        ledger.SoftRewards.Add(0, GenericOperationSource.LikesBonus);
        ledger.SoftRewards.Add(10, GenericOperationSource.EarnedBucksBonus);
        ledger.UpgradePoints.Add(1, GenericOperationSource.LevelCompleted);
        ledger.Commit(wallet);
        ledger.Commit(wallet);
        Assert.Equal(["30 Soft for EarnedBucksBonus", "0 Soft for LikesBonus", "1 UpgradePoint2 for LevelCompleted, pending"], wallet.Log);

        var lost = new LevelEarningsLedger();
        lost.SoftRewards.Add(20, GenericOperationSource.EarnedBucksBonus);
        lost.Discard();
        lost.Commit(wallet);
        Assert.Equal(3, wallet.Log.Count);
    }

    [Fact]
    public void Every_payment_is_told_with_the_new_total()
    {
        var account = new LevelEarningsLedger().Earned;
        var told = new List<(int, int)>();
        account.Changed.AddListener(change => told.Add((change.Total, change.Amount)));
        account.Add(5, GenericOperationSource.WishOrderCompleted);
        account.Add(7, GenericOperationSource.ReceptionFinalTips);
        Assert.Equal([(5, 5), (12, 7)], told);
        Assert.Equal((7, 0), (account.Get(GenericOperationSource.ReceptionFinalTips), account.Get(GenericOperationSource.InApp)));
    }

    sealed class Wallet : ICurrencyWallet
    {
        public readonly List<string> Log = [];

        public int GetBalance(CurrencyTypeEnum currency) => 0;

        public void Add(CurrencyTypeEnum currency, int amount, GenericOperationSource source) => Log.Add($"{amount} {currency} for {source}");

        public void AddPending(CurrencyTypeEnum currency, int amount, GenericOperationSource source) =>
            Log.Add($"{amount} {currency} for {source}, pending");
    }
}
