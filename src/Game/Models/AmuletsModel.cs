using Engine;
using Engine.Streams;
using SVCore;

namespace Game.Models;

/// <summary>
/// Amulets last for a time: endless lives, or a boost with which every level begins. They are given like money, in seconds;
/// what arrives is turned into a deadline at once.
/// </summary>
[ModelPhase((ModelPhase)10199)]
public sealed class AmuletsModel : BaseModel
{
    public const string LivesAmuletKey = "amlt-live";

    /// <summary>A level that is begun at the very end of an amulet still gets its boost.</summary>
    static readonly TimeSpan _grace = TimeSpan.FromSeconds(10);

    DeadlineTimersData _deadlines = null!;
    CurrencyModel _currencies = null!;

    /// <summary>0 without one, like that of the boosts.</summary>
    public int LivesAmuletSecondsLeft => _deadlines.SecondsLeft(LivesAmuletKey);

    /// <summary>The boosts that amulets keep up now.</summary>
    public IEnumerable<BoostTypeEnum> ActiveAmulets
    {
        get
        {
            var now = CoreHub.Time.Now - _grace;
            foreach (var currency in CurrencyTypeHelpers.CurrenciesOf(CurrencyCategory.AmuletsForModifierBoosts))
                if (CurrencyTypeHelpers.BoostTypeOf(currency) is var boost && _deadlines.TryGetDeadline(AmuletKeyOf(boost), out var deadline) && deadline >= now)
                    yield return boost;
        }
    }

    public IReadOnlyReactiveValue<DateTime> ObserveLivesAmuletDeadline() => _deadlines.ObserveDeadline(LivesAmuletKey);

    public int BoostAmuletSecondsLeft(BoostTypeEnum boost) => _deadlines.SecondsLeft(AmuletKeyOf(boost));

    public static string AmuletKeyOf(BoostTypeEnum boost) => $"amlt-{(int)boost}";

    protected override void OnStart()
    {
        _deadlines = CoreHub.ContextManager.Get<StorageContext>().Get<DeadlineTimersData>();
        _currencies = CoreHub.Models.Get<CurrencyModel>();
        foreach (var currency in CurrencyTypeHelpers.CurrenciesOf(CurrencyCategory.AmuletsForModifierBoosts))
        {
            BeginAgain(AmuletKeyOf(CurrencyTypeHelpers.BoostTypeOf(currency)));
            OnArrival(currency, () => ActivateBoostAmulet(currency));
        }
        BeginAgain(LivesAmuletKey);
        OnArrival(CurrencyTypeEnum.LivesAmulet, ActivateLivesAmulet);
    }

    static string BeginKeyOf(string key) => key + "-begin";

    /// <summary>Nobody can have got an amulet later than now: the clock was wrong, and it would last until that time returns.</summary>
    void BeginAgain(string key)
    {
        if (!_deadlines.TryGetDeadline(BeginKeyOf(key), out var begin) || begin <= CoreHub.Time.Now || !_deadlines.TryGetDeadline(key, out var end))
            return;
        _deadlines.SetFromNow(BeginKeyOf(key), TimeSpan.Zero);
        _deadlines.SetFromNow(key, end - begin);
    }

    void OnArrival(CurrencyTypeEnum currency, Action activate) =>
        _currencies.ObserveBalance(currency).Where(static seconds => seconds > 0).ThrottleToFrameEnd().Subscribe(_ => activate());

    void ActivateBoostAmulet(CurrencyTypeEnum currency) => Activate(currency, AmuletKeyOf(CurrencyTypeHelpers.BoostTypeOf(currency)));

    void ActivateLivesAmulet()
    {
        if (Activate(CurrencyTypeEnum.LivesAmulet, LivesAmuletKey))
            CoreHub.Models.Get<PlayerModel>().RefillLives(GenericOperationSource.Unknown);
    }

    /// <summary>False when there is nothing to activate.</summary>
    bool Activate(CurrencyTypeEnum currency, string key)
    {
        var seconds = _currencies.GetBalance(currency);
        if (seconds == 0)
            return false;
        _currencies.SetBalance(currency, 0, GenericOperationSource.Unknown);
        if (_deadlines.TimeLeft(key) <= TimeSpan.Zero)
            _deadlines.SetFromNow(BeginKeyOf(key), TimeSpan.Zero);
        _deadlines.Extend(key, TimeSpan.FromSeconds(seconds));
        return true;
    }
}
