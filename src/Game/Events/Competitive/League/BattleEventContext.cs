using System.Linq;
using System.Reactive;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Background;
using Game.Config;
using Game.Models;
using Game.Progression;
using Game.Shop;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>
/// Runs the league while the player is in the main menu: lets his opponents play, knows what each place wins, and settles a
/// season that is over. Nothing here opens a window by itself; the league's widget does that when its turn comes.
/// </summary>
public sealed class BattleEventContext : BaseDataContext
{
    [InjectMark] readonly AvatarRendererContext _avatars = null!;
    [InjectMark] readonly BattleEventModel _model = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly PlayerModel _player = null!;

    const string BotNameFilter = "Battle";

    static readonly TimeSpan _updatePeriod = TimeSpan.FromMinutes(1);

    public List<Skin> Skins = [];

    readonly ReactiveValue<bool> _isAutoUpdate = new();
    readonly ReactiveValue<BattleStageEnum> _stage = new();
    readonly List<List<RewardAmount.ResolvedReward>> _precalculatedRewards = [];
    readonly XorShiftRandom _random = new();
    readonly CompositeDisposable _initializeDisposables = [];
    TournamentSeasonSimulator? _simulator;

    /// <summary>The texts and chests for the end of a season, by what it counted.</summary>
    [Authored]
    public sealed class Skin
    {
        public BattleSkinType Type;

        public LocalizedString EndTitle;

        /// <summary>What stands below the title. It names the player's place.</summary>
        public LocalizedString EndDescription;

        /// <summary>How the prize of each place is shown, the winner's first. The last entry holds for all places behind it.</summary>
        public List<RewardSource> RewardTypes = [];
    }

    public IReadOnlyReactiveValue<BattleStageEnum> Stage => _stage;

    /// <summary>The player's place, counted from 0.</summary>
    public IReadOnlyReactiveValue<int> PlayerIndex => Simulator.PlayerIndex;

    /// <summary>All competitors with the player among them, the best first.</summary>
    public ReactiveList<ICompetitor> Rating => Simulator.Rating;

    /// <inheritdoc cref="TournamentSeasonSimulator.Changes"/>
    public IObservable<Unit> RatingChanges => Simulator.Changes;

    public bool IsDebugMode => _simulator is { IsDebugMode: true };

    TournamentSeasonSimulator Simulator => _simulator ??= new((uint)_player.Seed, Bots, _databases.TournamentOpponentViewsDB);

    static TournamentOpponentsConfig Bots =>
        AppServicesHost.GameConfig.Value?.TournamentBots ?? new(new Dictionary<int, TournamentBotProfile[]>());

    public static string NormalizePlayerName(string? name) => CompetitorName.Of(name);

    public void RefreshData() => _model.RefreshSeason();

    /// <summary>Lets opponents play on while the player can see them, or stops them.</summary>
    public void SetAutoUpdate(bool isOn) => _isAutoUpdate.Value = isOn;

    public void SetPresented() => _model.SetPresented(true);

    /// <summary>What a place wins. It stays the same for the whole season.</summary>
    /// <param name="rank">The place, counted from 0.</param>
    public IReadOnlyList<RewardAmount.ResolvedReward> GetRewards(int rank) =>
        rank >= 0 && rank < _precalculatedRewards.Count ? _precalculatedRewards[rank] : [];

    public bool HasPrize(int rank) => _model.Season.Value.Config.GetRankRewards(rank) != null;

    public TimeSpan GetTimeSinceBattleStart() => _model.IsStarted.Value ? CoreHub.Time.Now - _model.StartTime.Value : TimeSpan.Zero;

    public void SetDebugMode(bool isOn) => Simulator.SetDebugMode(isOn);

    /// <summary>Gives the player what his place has won, or notes that it was nothing, and begins the next season.</summary>
    public void CompleteSeason()
    {
        if (!_model.Season.Value.HasEnded)
            return;   // it was settled already
        var rank = PlayerIndex.Value;
        var rewards = GetRewards(rank);
        if (rewards.Count == 0)
        {
            _model.SetLostSeason(_model.SkinType.Value);
            _model.FinishSeason(isWon: false, GenericOperationSource.BattleEvent);
            return;
        }
        var skin = _model.SkinType.Value;
        try
        {
            rewards.Redeem(GenericOperationSource.BattleEvent);
        }
        finally
        {
            _model.FinishSeason(isWon: true, GenericOperationSource.BattleEvent);   // in any case: no prize is given twice
        }
        CollectRewards(rewards, rank, skin);
    }

    /// <summary>Tells the player that his season has brought nothing.</summary>
    public void ShowEventFailed() => OpenState<BattleEventFailedState>();

    protected override void OnActivate()
    {
        base.OnActivate();
        Reinitialize();
    }

    protected override void OnDeactivate()
    {
        _initializeDisposables.Clear();
        base.OnDeactivate();
    }

    /// <summary>Forgets the opponents: after the restart another player may go on, who has others.</summary>
    protected override void OnBeforeGameRestart()
    {
        _initializeDisposables.Clear();
        _simulator = null;
        base.OnBeforeGameRestart();
    }

    protected override void OnAfterGameRestart()
    {
        base.OnAfterGameRestart();
        if (IsActivated)
            Reinitialize();
    }

    protected override void OnDestroy()
    {
        _initializeDisposables.Dispose();
        base.OnDestroy();
    }

    void Reinitialize()
    {
        _initializeDisposables.Clear();
        BindModel();
        BindSimulation();
        BindPlayer();
    }

    void BindModel()
    {
        Observable.Merge(Changes(_model.Season), Changes(_model.IsPresented), Changes(_model.SeasonNumber), Changes(_model.StartTime))
            .StartWith(Unit.Default).ThrottleToFrameEnd().Subscribe(_ => ProcessModelChange()).AddTo(_initializeDisposables);

        static IObservable<Unit> Changes<T>(IReadOnlyReactiveValue<T> value) => value.Skip(1).Select(static _ => Unit.Default);
    }

    void ProcessModelChange()
    {
        var season = _model.Season.Value;
        if (season.HasEnded)
            SettleEndedSeason();
        else if (!season.IsActive)
            _stage.Value = BattleStageEnum.None;
        else
        {
            _stage.Value = _model.IsStarted.Value ? BattleStageEnum.InProgress : BattleStageEnum.Presentation;
            AdvanceSimulation();
        }
    }

    void SettleEndedSeason()
    {
        if (!_model.HasPoints())
        {
            RefreshData();   // nobody took part
            return;
        }
        _model.TakePendingPoints();   // his place is reckoned with everything that he has won in time
        AdvanceSimulation();
        if (HasPrize(PlayerIndex.Value))
        {
            _stage.Value = BattleStageEnum.Rewards;
            return;
        }
        CompleteSeason();
        _stage.Value = BattleStageEnum.None;
    }

    void BindSimulation()
    {
        _model.Season.Select(static season => season.SeasonNumber).DistinctUntilChanged()
            .CombineLatest(_model.IsStarted, static (_, isStarted) => isStarted)
            .Where(isStarted => isStarted && !_model.Season.Value.IsEmpty)
            .Subscribe(_ => BuildSeason()).AddTo(_initializeDisposables);
        CoreHub.Time.SchedulePeriodic(_updatePeriod, () =>
        {
            if (_isAutoUpdate.Value && _stage.Value is BattleStageEnum.Presentation or BattleStageEnum.InProgress)
                AdvanceSimulation();
        }).AddTo(_initializeDisposables);
    }

    void BuildSeason()
    {
        var season = _model.Season.Value;
        Simulator.Initialize(new()
        {
            Name = season.Config.Id,
            SeasonNumber = season.SeasonNumber,
            ParticipantsCount = season.Config.ParticipantsCount,
            HeadStartCap = Math.Max(0, _model.InitialPoints.Value),
            Collectable = season.Config.Collectable,
            Duration = season.End - _model.StartTime.Value,
            EasyMultiplier = season.Config.EasyMultiplier,
            HardMultiplier = season.Config.HardMultiplier,
            OpponentWeights = season.Config.OpponentWeights,
            BotNameFilter = BotNameFilter,
        });
        AdvanceSimulation();   // at once: the menu begins anew while a season is being settled
        PrecalculateRewards(season);
    }

    void BindPlayer()
    {
        CompetitorName.Follow(_player, name => Simulator.SetPlayerName(name)).AddTo(_initializeDisposables);
        _model.Points.Select(static _ => Unit.Default).Merge(_model.PointsTime.Select(static _ => Unit.Default)).ThrottleToFrameEnd()
            .Where(_ => _model.IsStarted.Value).Subscribe(_ => Simulator.SetPlayerScore(PlayerScore)).AddTo(_initializeDisposables);
        _avatars.Avatar.Subscribe(Simulator.SetPlayerAvatar).AddTo(_initializeDisposables);
    }

    CompetitorScore PlayerScore => new(_model.Points.Value, _model.PointsTime.Value - _model.StartTime.Value);

    void AdvanceSimulation()
    {
        if (_model.IsStarted.Value)
            Simulator.SetPlayerScore(PlayerScore);
        Simulator.Advance(GetTimeSinceBattleStart());
    }

    void PrecalculateRewards(EventSeason<CalendarEventHandle> season)
    {
        _precalculatedRewards.Clear();
        for (var rank = 0; rank < season.Config.RewardRanksCount; rank++)
        {
            _random.Reseed((uint)(season.SeasonNumber * (rank + 1)));
            _precalculatedRewards.Add(_databases.RewardsDB.Resolve(season.Config.GetRankRewards(rank)).Resolve(_random));
        }
    }

    /// <summary>Shows what the player has got already.</summary>
    void CollectRewards(IReadOnlyList<RewardAmount.ResolvedReward> rewards, int rank, BattleSkinType type)
    {
        var skin = Skins.First(skin => skin.Type == type);
        var source = skin.RewardTypes[Math.Min(rank, skin.RewardTypes.Count - 1)];
        RewardState.Show(new(RewardState.MakeEntries(rewards), source, skin.EndTitle.Get(), skin.EndDescription.Get(rank + 1)));
    }
}
