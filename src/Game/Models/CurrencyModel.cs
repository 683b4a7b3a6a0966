using System.Linq;
using Engine;
using Game.Config;
using Game.Events;
using Game.Progression;
using SVCore;
using Varnholt.Tools.EnumExtensions;
using Observable = System.Reactive.Linq.Observable;

namespace Game.Models;

/// <summary>
/// The player's purse: one place for everything that can be counted, whoever really keeps it. What has no place to be kept
/// in is always 0.
/// </summary>
[ModelPhase((ModelPhase)1199)]
public sealed class CurrencyModel : BaseModel, ICurrencyWallet
{
    readonly Dictionary<CurrencyTypeEnum, BaseRewardConfig> _rewards = [];
    PlayerSaveData _record = null!;
    BattlepassModel _battlepass = null!;
    BoostsModel _boosts = null!;
    CommonIconsDB _icons = null!;

    enum Home { None, Wallet, Battlepass, Boosts }

    public int GetBalance(CurrencyTypeEnum currency) => HomeOf(currency) switch
    {
        Home.Wallet => _record.GetBalance(currency),
        Home.Battlepass => _battlepass.GoldenTickets,
        Home.Boosts => _boosts.BoostCounts.GetCount(CurrencyTypeHelpers.BoostTypeOf(currency)),
        _ => 0,
    };

    /// <summary>The present balance at once, then every change. What is not kept anywhere ends without a word.</summary>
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

    /// <summary>Does not look whether a balance falls below 0: <see cref="TrySpend(CurrencyTypeEnum, int, GenericOperationSource)"/> does.</summary>
    public void Add(CurrencyTypeEnum currency, int delta, GenericOperationSource reason) =>
        SetBalance(currency, (int)Math.Clamp((long)GetBalance(currency) + delta, int.MinValue, int.MaxValue), reason);

    /// <summary>False, and nothing is taken, when there is not enough.</summary>
    public bool TrySpend(CurrencyTypeEnum currency, int amount, GenericOperationSource reason)
    {
        var balance = GetBalance(currency);
        if (balance < amount)
            return false;
        SetBalance(currency, balance - amount, reason);
        return true;
    }

    /// <inheritdoc cref="TrySpend(CurrencyTypeEnum, int, GenericOperationSource)"/>
    public bool TrySpend(CurrencyAmount price, GenericOperationSource reason) => TrySpend(price.Currency, price.Amount, reason);

    public int GetPending(CurrencyTypeEnum currency) => _record.PendingCurrencies.TryGetValue(currency, out var amount) ? amount : 0;

    public void SetPending(CurrencyTypeEnum currency, int value) => _record.PendingCurrencies[currency] = value;

    public void AddPending(CurrencyTypeEnum currency, int amount, GenericOperationSource reason) => SetPending(currency, GetPending(currency) + amount);

    public void ClearPending(CurrencyTypeEnum currency, GenericOperationSource reason) => SetPending(currency, 0);

    /// <summary>The player sees it come now: everything that was pending is his.</summary>
    public void ApplyPending()
    {
        foreach (var (currency, amount) in _record.PendingCurrencies.ToArray())
            Add(currency, amount, GenericOperationSource.Unknown);
        _record.PendingCurrencies.Clear();
    }

    public Sprite? GetIcon(CurrencyTypeEnum currency)
    {
        if (CurrencyIconIndex.IconOf(currency) is not IconKind.None and var kind && _icons.GetSprite(kind) is { } icon)
            return icon;
        return _rewards.TryGetValue(CurrencyTypeHelpers.CollapseUpgradePoints(currency), out var reward) ? reward.Icon : _icons.GetSprite(IconKind.None);
    }

    protected override void OnStart()
    {
        (_battlepass, _boosts) = (CoreHub.Models.Get<BattlepassModel>(), CoreHub.Models.Get<BoostsModel>());
        _record = CoreHub.ContextManager.Get<StorageContext>().Get<PlayerSaveData>();
        var databases = CoreHub.ContextManager.Preload<DatabasesContext>(ContextFlags.KeepAlive);
        _icons = databases.CommonIconsDB;
        foreach (var currency in EnumTools<CurrencyTypeEnum>.Values)
            if (databases.RewardsDB.GetCurrencyReward(currency) is { } reward)
                _rewards[currency] = reward;
    }

    static Home HomeOf(CurrencyTypeEnum currency) => CurrencyTypeHelpers.CategoryOf(currency) switch
    {
        _ when currency == CurrencyTypeEnum.GoldenTicket => Home.Battlepass,
        _ when currency is CurrencyTypeEnum.Soft or CurrencyTypeEnum.Hard or CurrencyTypeEnum.SecondChanceTicket or CurrencyTypeEnum.LivesAmulet
            or CurrencyTypeEnum.Candies => Home.Wallet,
        CurrencyCategory.AmuletsForModifierBoosts or CurrencyCategory.UpgradePoints => Home.Wallet,
        CurrencyCategory.ModifierBoosts or CurrencyCategory.EventBoosts => Home.Boosts,
        _ => Home.None,
    };
}
