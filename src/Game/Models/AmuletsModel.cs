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

    [InjectMark] readonly DeadlineTimersData _deadlines = null!;
    [InjectMark] readonly CurrencyModel _currencies = null!;
    [InjectMark] readonly PlayerModel _player = null!;

    /// <summary>How long the player still has endless lives; 0 without their amulet.</summary>
    public int LivesAmuletSecondsLeft => _deadlines.SecondsLeft(LivesAmuletKey);

    /// <summary>The boosts that amulets keep up now.</summary>
    public IEnumerable<BoostTypeEnum> ActiveAmulets
    {
        get
        {
            var earliest = CoreHub.Time.Now - _grace;
            foreach (var currency in CurrencyTypeHelpers.CurrenciesOf(CurrencyCategory.AmuletsForModifierBoosts))
            {
                var boost = CurrencyTypeHelpers.BoostTypeOf(currency);
                if (_deadlines.TryGetDeadline(AmuletKeyOf(boost), out var deadline) && deadline >= earliest)
                    yield return boost;
            }
        }
    }

    public IReadOnlyReactiveValue<DateTime> ObserveLivesAmuletDeadline() => _deadlines.ObserveDeadline(LivesAmuletKey);

    public int BoostAmuletSecondsLeft(BoostTypeEnum boost) => _deadlines.SecondsLeft(AmuletKeyOf(boost));

    public static string AmuletKeyOf(BoostTypeEnum boost) => $"amlt-{(int)boost}";

    protected override void OnStart()
    {
        foreach (var currency in CurrencyTypeHelpers.CurrenciesOf(CurrencyCategory.AmuletsForModifierBoosts))
        {
            BeginAgain(AmuletKeyOf(CurrencyTypeHelpers.BoostTypeOf(currency)));
            OnArrival(currency, () => ActivateBoostAmulet(currency));
        }
        BeginAgain(LivesAmuletKey);
        OnArrival(CurrencyTypeEnum.LivesAmulet, ActivateLivesAmulet);
    }

    static string BeginKeyOf(string key) => key + "-begin";

    /// <summary>
    /// An amulet that began in the future was given while the clock was wrong, and would last until that time returns: it begins now.
    /// </summary>
    void BeginAgain(string key)
    {
        if (!_deadlines.TryGetDeadline(BeginKeyOf(key), out var begin) || !_deadlines.TryGetDeadline(key, out var end))
            return;
        if (begin <= CoreHub.Time.Now)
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
            _player.RefillLives(GenericOperationSource.Unknown);
    }

    /// <summary>Turns the seconds that have arrived into a deadline. False when none have.</summary>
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
