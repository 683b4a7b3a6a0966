using System.Reactive.Disposables;
using Engine;
using Game.Background;
using Game.Boosts;
using Game.Events;
using Game.Progression;
using Game.Shop;
using Game.Tutorial;
using Game.World;
using SVCore;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>
/// The one place where the game finds its databases. Some are written in content, others are filled by every new configuration.
/// </summary>
public sealed class DatabasesContext : BaseDataContext
{
    [Authored] BoostDB _boostDB = null!;
    [Authored] ClientViewsDB _clientViewsDB = null!;
    [Authored] CommonIconsDB _commonIconsDB = null!;
    [Authored] EnhancementParametersDB _enhancementParametersDB = null!;
    [Authored] LevelConstraintsDB _levelConstraintsDB = null!;
    [Authored] LevelTargetsDB _levelTargetsDB = null!;
    [Authored] RestaurantDB _restaurantDB = null!;
    [Authored] RewardsDB _rewardsDB = null!;
    [Authored] TournamentOpponentViewsDB _tournamentOpponentViewsDB = null!;
    [Authored] BattlepassConfig _battlepassConfig = null!;
    [Authored] CollectableEventsConfig _collectableEventsConfig = null!;
    [Authored] CalendarEventsConfig _calendarEventsConfig = null!;
    [Authored] ThinkingBubblesConfig _thinkingBubblesConfig = null!;
    [Authored] DailyBonusConfig _dailyBonusConfig = null!;
    [Authored] BurstParticlesDB _burstParticlesDB = null!;
    [Authored] WorldParticlesDB _worldParticlesDB = null!;
    [Authored] DialogsDB _dialogsDB = null!;
    [Authored] CutsceneDB _cutsceneDB = null!;
    readonly FormulasEvaluator _formulasEvaluator = new();
    TradesDB? _tradesDB;
    readonly CompositeDisposable _bindDisposables = [];

    public BoostDB BoostDB => _boostDB;
    public ClientViewsDB ClientViewsDB => _clientViewsDB;
    public CommonIconsDB CommonIconsDB => _commonIconsDB;
    public EnhancementParametersDB EnhancementParametersDB => _enhancementParametersDB;
    public LevelConstraintsDB LevelConstraintsDB => _levelConstraintsDB;
    public LevelTargetsDB LevelTargetsDB => _levelTargetsDB;
    public RestaurantDB RestaurantDB => _restaurantDB;
    public RewardsDB RewardsDB => _rewardsDB;
    public TradesDB TradesDB => _tradesDB ??= new(_rewardsDB);
    public TournamentOpponentViewsDB TournamentOpponentViewsDB => _tournamentOpponentViewsDB;
    public BattlepassConfig BattlepassConfig => _battlepassConfig;
    public CollectableEventsConfig CollectableEventsConfig => _collectableEventsConfig;
    public CalendarEventsConfig CalendarEventsConfig => _calendarEventsConfig;
    public ThinkingBubblesConfig ThinkingBubblesConfig => _thinkingBubblesConfig;
    public DailyBonusConfig DailyBonusConfig => _dailyBonusConfig;
    public BurstParticlesDB BurstParticlesDB => _burstParticlesDB;
    public WorldParticlesDB WorldParticlesDB => _worldParticlesDB;
    public DialogsDB DialogsDB => _dialogsDB;
    public CutsceneDB CutsceneDB => _cutsceneDB;
    public FormulasEvaluator FormulasEvaluator => _formulasEvaluator;

    /// <summary>Gives the present configuration, and every later one, to the databases.</summary>
    public void Initialize()
    {
        _bindDisposables.Clear();
        _rewardsDB.Initialize();
        _worldParticlesDB.Initialize();
        _bindDisposables.Add(AppServicesHost.GameConfig.Subscribe(config =>
        {
            if (config != null)
                Apply(config);
        }));
        _bindDisposables.Add(LocalizationService.LocaleChanged.Subscribe(_ => TradesDB.AskStore()));
    }

    public CommonIconsDB.FloatingParticleData GetFloatingParticleData(FloatingParticleKind kind) =>
        _commonIconsDB.GetFloatingParticleData(kind);

    public CommonIconsDB.FloatingParticleData GetBucksFloatingParticleData(bool isModified) =>
        GetFloatingParticleData(isModified ? FloatingParticleKind.DoubleBucks : FloatingParticleKind.Bucks);

    public string GetRewardString(int value, IconKind icon, bool colored) => _commonIconsDB.GetRewardString(value, icon, colored);

    public string GetRewardSymbol(IconKind icon) => _commonIconsDB.GetSymbol(icon);

    protected override void OnDestroy()
    {
        _bindDisposables.Dispose();
        base.OnDestroy();
    }

    /// <summary>
    /// Gives the configuration to all databases. One that cannot take it keeps its former data, and the others still get theirs.
    /// </summary>
    void Apply(GameConfig config)
    {
        Try(() => _calendarEventsConfig.ApplyGameConfig(config));   // first, because the events read it
        Try(() => TradesDB.ApplyGameConfig(config));
        Try(() => _formulasEvaluator.ApplyGameConfig(config));
        Try(() => _battlepassConfig.ApplyGameConfig(config, _calendarEventsConfig));
        Try(() => _collectableEventsConfig.ApplyGameConfig(config, _calendarEventsConfig));
    }

    static void Try(Action apply)
    {
        try
        {
            apply();
        }
        catch (Exception e)
        {
            Prod.LogException(e);
        }
    }
}
