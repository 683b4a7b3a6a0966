using System.Linq;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Events;
using Game.Progression;
using SVCore;
using Varnholt.Tools.EnumExtensions;

namespace Game.Models;

/// <summary>
/// The player's purse: one place to ask for everything that can be counted, whichever record really holds it.
/// The balance of a currency that no record holds is always 0.
/// </summary>
[ModelPhase((ModelPhase)1199)]
public sealed class CurrencyModel : BaseModel, ICurrencyWallet
{
    [InjectMark] readonly PlayerSaveData _record = null!;
    [InjectMark] readonly BattlepassModel _battlepass = null!;
    [InjectMark] readonly BoostsModel _boosts = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;

    readonly Dictionary<CurrencyTypeEnum, BaseRewardConfig> _rewards = [];

    static CurrencyModel() => GameLoop.OnReset(static () => Spending = null);

    /// <summary>Raised with each price that the player pays, just before it is taken: the button still shows it.</summary>
    public static event Action<CurrencyAmount>? Spending;

    /// <summary>Who holds the balance of a currency.</summary>
    enum Home { None, Wallet, Battlepass, Boosts }

    public int GetBalance(CurrencyTypeEnum currency) => HomeOf(currency) switch
    {
        Home.Wallet => _record.GetBalance(currency),
        Home.Battlepass => _battlepass.GoldenTickets,
        Home.Boosts => _boosts.BoostCounts.GetCount(CurrencyTypeHelpers.BoostTypeOf(currency)),
        _ => 0,
    };

    /// <summary>Tells the present balance at once, then every change. A currency that no record holds tells nothing.</summary>
    public IObservable<int> ObserveBalance(CurrencyTypeEnum currency) => HomeOf(currency) switch
    {
        Home.Wallet => _record.ObserveBalance(currency),
        Home.Battlepass => _battlepass.ObserveGoldenTickets(),
        Home.Boosts => _boosts.BoostCounts.ObserveCount(CurrencyTypeHelpers.BoostTypeOf(currency)),
        _ => Observable.Empty<int>(),
    };

    public bool Has(CurrencyTypeEnum currency, int amount) => GetBalance(currency) >= amount;

    public bool Has(CurrencyAmount price) => Has(price.Currency, price.Amount);

    public void SetBalance(CurrencyTypeEnum currency, int value, GenericOperationSource reason)
    {
        switch (HomeOf(currency))
        {
            case Home.Wallet:
                _record.SetBalance(currency, value);
                break;
            case Home.Battlepass:
                _battlepass.SetGoldenTickets(value, reason);
                break;
            case Home.Boosts:
                _boosts.SetCount(CurrencyTypeHelpers.BoostTypeOf(currency), value, reason);
                break;
        }
    }

    public void SetBalance(CurrencyAmount balance, GenericOperationSource reason) => SetBalance(balance.Currency, balance.Amount, reason);

    /// <summary>
    /// Changes a balance, even to less than 0. Prices are paid by <see cref="TrySpend(CurrencyTypeEnum, int, GenericOperationSource)"/>.
    /// </summary>
    public void Add(CurrencyTypeEnum currency, int delta, GenericOperationSource reason) =>
        SetBalance(currency, (int)Math.Clamp((long)GetBalance(currency) + delta, int.MinValue, int.MaxValue), reason);

    /// <summary>Pays a price. False when the player has too little: then nothing is taken.</summary>
    public bool TrySpend(CurrencyTypeEnum currency, int amount, GenericOperationSource reason)
    {
        var balance = GetBalance(currency);
        if (balance < amount)
            return false;
        if (amount > 0)
            Spending?.Invoke(new(currency, amount));
        SetBalance(currency, balance - amount, reason);
        return true;
    }

    /// <inheritdoc cref="TrySpend(CurrencyTypeEnum, int, GenericOperationSource)"/>
    public bool TrySpend(CurrencyAmount price, GenericOperationSource reason) => TrySpend(price.Currency, price.Amount, reason);

    public int GetPending(CurrencyTypeEnum currency) => _record.PendingCurrencies.TryGetValue(currency, out var amount) ? amount : 0;

    public void SetPending(CurrencyTypeEnum currency, int value) => _record.PendingCurrencies[currency] = value;

    public void AddPending(CurrencyTypeEnum currency, int amount, GenericOperationSource reason) =>
        SetPending(currency, GetPending(currency) + amount);

    public void ClearPending(CurrencyTypeEnum currency, GenericOperationSource reason) => SetPending(currency, 0);

    /// <summary>Adds everything that was pending to the balances, because the player sees it come now.</summary>
    public void ApplyPending()
    {
        foreach (var (currency, amount) in _record.PendingCurrencies.ToArray())
            Add(currency, amount, GenericOperationSource.Unknown);
        _record.PendingCurrencies.Clear();
    }

    public Sprite? GetIcon(CurrencyTypeEnum currency)
    {
        var icons = _databases.CommonIconsDB;
        var kind = CurrencyIconIndex.IconOf(currency);
        if (kind != IconKind.None && icons.GetSprite(kind) is { } icon)
            return icon;
        if (_rewards.TryGetValue(CurrencyTypeHelpers.CollapseUpgradePoints(currency), out var reward))
            return reward.Icon;
        return icons.GetSprite(IconKind.None);
    }

    protected override void OnStart()
    {
        foreach (var currency in EnumTools<CurrencyTypeEnum>.Values)
            if (_databases.RewardsDB.GetCurrencyReward(currency) is { } reward)
                _rewards[currency] = reward;
    }

    /// <summary>True when a record holds the balance of a currency. Whatever is given of another one is lost.</summary>
    public static bool IsKept(CurrencyTypeEnum currency) => HomeOf(currency) != Home.None;

    static Home HomeOf(CurrencyTypeEnum currency) => currency switch
    {
        CurrencyTypeEnum.Soft or CurrencyTypeEnum.Hard or CurrencyTypeEnum.Candies => Home.Wallet,
        CurrencyTypeEnum.SecondChanceTicket or CurrencyTypeEnum.LivesAmulet => Home.Wallet,
        CurrencyTypeEnum.GoldenTicket => Home.Battlepass,
        _ => CurrencyTypeHelpers.CategoryOf(currency) switch
        {
            CurrencyCategory.AmuletsForModifierBoosts or CurrencyCategory.UpgradePoints => Home.Wallet,
            CurrencyCategory.ModifierBoosts or CurrencyCategory.EventBoosts => Home.Boosts,
            _ => Home.None,
        },
    };
}
