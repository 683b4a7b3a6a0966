using System.Linq;
using System.Reactive;
using Engine;
using Engine.Streams;
using Game.Background;
using Game.Config;
using Game.Models;
using Game.Progression;
using Game.Shop;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>Runs the race against opponents made by chance, knows when it is over, and pays the prize.</summary>
public sealed class RaceEventContext : BaseDataContext
{
    [InjectMark] readonly AvatarRendererContext _avatars = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly PlayerModel _player = null!;
    [InjectMark] readonly RaceEventModel _model = null!;

    const string BotNameFilter = "Race";

    static readonly TimeSpan _updatePeriod = TimeSpan.FromMinutes(1);

    /// <summary>What stands over the prize. The description names the player's place.</summary>
    [Authored] LocalizedString _raceTitle, _raceResultDescription;

    readonly ReactiveValue<RaceStageEnum> _stage = new();
    readonly ReactiveValue<int> _simulatedSeason = new();
    readonly Emitter<Unit> _ratingChanges = new();
    readonly XorShiftRandom _random = new();
    readonly List<List<RewardAmount.ResolvedReward>> _precalculatedRewards = [];
    TournamentSeasonSimulator? _simulator;
    RaceEventId _simulatedRaceId;
    bool _isAutoUpdate;

    readonly record struct RaceEventId(string EventId, int SeasonIndex)
    {
        /// <summary>The number of the race in the simulation, never below 0.</summary>
        public int Seed => (int)Math.Min(Math.Abs((long)unchecked(StringHash.Compute(EventId) * SeasonIndex)), int.MaxValue);
    }

    public IReadOnlyReactiveValue<RaceStageEnum> Stage => _stage;

    /// <summary>The number of the race whose opponents run now.</summary>
    public IReadOnlyReactiveValue<int> SimulatedSeason => _simulatedSeason;

    /// <summary>All competitors, the best first.</summary>
    public IReadOnlyList<ICompetitor> Rating => Simulator.Rating;

    /// <summary>Told when a competitor has new points or another place.</summary>
    public IObservable<Unit> RatingChanges => _ratingChanges;

    /// <summary>The player's place, counted from 0.</summary>
    public IReadOnlyReactiveValue<int> PlayerIndex => Simulator.PlayerIndex;

    public bool IsDebugMode => _simulator is { IsDebugMode: true };

    /// <summary>A race that ran out and that the player has not seen. It is shown before the next one.</summary>
    RaceStanding? RunOut => _model.RunOut.Value is { IsSeen: false } race ? race : null;

    /// <summary>The season of the race that is shown.</summary>
    public EventSeason<CalendarEventHandle> Season =>
        RunOut is { } race ? _model.FindSeason(race.EventId, race.SeasonNumber) : _model.Season.Value;

    CalendarEventHandle Race => Season.Config;

    /// <summary>The opponents. They stay when the menu goes, so that the same ones run on when the player comes back.</summary>
    TournamentSeasonSimulator Simulator
    {
        get
        {
            if (_simulator == null)
            {
                _simulatedRaceId = default;
                var bots = AppServicesHost.GameConfig.Value!.TournamentBots!;
                _simulator = new(unchecked((uint)_player.Seed), bots, _databases.TournamentOpponentViewsDB);
            }
            return _simulator;
        }
    }

    public void StartRace()
    {
        if (_stage.Value == RaceStageEnum.Presentation)
            _model.MarkStarted(CoreHub.Time.Now);
    }

    public void GoToRewards()
    {
        if (_stage.Value == RaceStageEnum.JustComplete)
            _stage.Value = RaceStageEnum.Rewards;
    }

    /// <summary>
    /// Pays the prize, and the player is done with the race. The prize is written down as paid first, so that a player who leaves in the
    /// middle gets nothing twice.
    /// </summary>
    /// <returns>False when there is nothing to show.</returns>
    public bool CollectReward()
    {
        if (_stage.Value != RaceStageEnum.Rewards || _model.Finished.Value)
            return false;
        var place = PlayerIndex.Value;
        var rewards = GetRewards(place);
        FinishRace();
        if (rewards.Count > 0)
            CollectRewards(rewards, place);
        return rewards.Count > 0;
    }

    public void FinishRace()
    {
        if (RunOut != null)
            _model.MarkRunOutSeen();
        else if (_stage.Value >= RaceStageEnum.JustComplete)
            _model.FinishSeason(IsRewardWon, GenericOperationSource.BattleEvent);
    }

    public bool IsRewardWon => _stage.Value >= RaceStageEnum.JustComplete && HasPrize(PlayerIndex.Value);

    /// <summary>True when a place wins something. When the time has run out, it does so only for a competitor who has come in.</summary>
    /// <param name="place">Counted from 0.</param>
    public bool HasPrize(int place)
    {
        if (Race.GetRankRewards(place) == null)
            return false;
        return RunOut == null || (place < Rating.Count && Rating[place].Score.Points >= Race.PointsTarget);
    }

    /// <summary>What a place wins. It stays the same for the whole season.</summary>
    /// <param name="place">Counted from 0.</param>
    public IReadOnlyList<RewardAmount.ResolvedReward> GetRewards(int place)
    {
        var race = Race;
        for (var i = _precalculatedRewards.Count; i < race.RewardRanksCount; i++)
        {
            _random.Reseed(unchecked((uint)(Season.SeasonNumber * (i + 1))));
            var rewards = _databases.RewardsDB.Resolve(race.GetRankRewards(i)).Where(IsKnown).ToArray();
            _precalculatedRewards.Add(rewards.Resolve(_random));
        }
        return place >= 0 && place < _precalculatedRewards.Count ? _precalculatedRewards[place] : [];
    }

    bool IsKnown(RewardAmount reward)
    {
        if (reward.Reward == null)
            Prod.LogError($"{Race.Id} gives a prize that does not exist.", this);
        return reward.Reward != null;
    }

    public void RefreshData() => _model.RefreshSeason();

    /// <summary>Lets opponents run on by themselves, or stops them. Then they catch up when somebody looks again.</summary>
    public void SetAutoUpdate(bool isOn) => _isAutoUpdate = isOn;

    public void SetPresented()
    {
        if (RunOut == null)
            _model.SetPresented(true);
    }

    /// <summary>The time since the player set off. It is never below 0, also when the clock was set back.</summary>
    public TimeSpan GetTimeSinceRaceStart() =>
        _model.IsStarted.Value ? Span(_model.StartTime.Value, CoreHub.Time.Now) : TimeSpan.Zero;

    public void SetDebugMode(bool isOn) => Simulator.SetDebugMode(isOn);

    public string GetRatingAsString() => Simulator.GetRatingText();

    /// <summary>True when the race is over because the player has come in, or because somebody has taken the last prize.</summary>
    public bool IsRaceCompleteByRating()
    {
        var target = Race.PointsTarget;
        if (Rating.Count == 0 || target <= 0)
            return false;
        var lastPrize = Race.RewardRanksCount - 1;
        return HasComeIn(PlayerIndex.Value) || (lastPrize >= 0 && lastPrize < Rating.Count && HasComeIn(lastPrize));

        bool HasComeIn(int place) => Rating[place].Score.Points >= target;
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        CoreHub.Time.SchedulePeriodic(_updatePeriod, () =>
        {
            if (_isAutoUpdate)
                Simulate();
        }).AddTo(OnDeactivateDisposables);
        FollowPlayer();
        Observable.Merge(Changes(_model.Season), Changes(_model.IsPresented), Changes(_model.SeasonNumber), Changes(_model.StartTime),
                Changes(_model.Finished), Changes(_model.EventId), Changes(_model.RunOut))
            .ThrottleToFrameEnd().Subscribe(_ => ProcessModelChange()).AddTo(OnDeactivateDisposables);
    }

    /// <summary>Forgets the opponents: after the restart another player may go on, who has others.</summary>
    protected override void OnBeforeGameRestart()
    {
        _simulator = null;
        _stage.Value = RaceStageEnum.None;
        base.OnBeforeGameRestart();
    }

    static IObservable<Unit> Changes<T>(IObservable<T> value) => value.Select(static _ => Unit.Default);

    void FollowPlayer()
    {
        CompetitorName.Follow(_player, name => Simulator.SetPlayerName(name)).AddTo(OnDeactivateDisposables);
        _avatars.Avatar.Subscribe(picture =>
        {
            Simulator.SetPlayerAvatar(picture);
            _ratingChanges.OnNext(Unit.Default);
        }).AddTo(OnDeactivateDisposables);
        Observable.Merge(Changes(_model.Points), Changes(_model.StartTime), Changes(_model.PointsTime))
            .ThrottleToFrameEnd().Subscribe(_ => Simulate()).AddTo(OnDeactivateDisposables);
    }

    public static string NormalizePlayerName(string? name) => CompetitorName.Of(name);

    void ProcessModelChange()
    {
        var season = Season;
        if (RunOut is { } runOut)
        {
            if (season.IsEmpty)
            {
                _model.MarkRunOutSeen();   // nobody knows any more what it was about
                return;
            }
            SimulateSeason(season, new(runOut.EventId, runOut.SeasonNumber));
            _stage.Value = RaceStageEnum.JustComplete;
            Simulate();
        }
        else if (season.IsEmpty || !_model.IsStarted.Value)
            _stage.Value = season.IsActive ? RaceStageEnum.Presentation : RaceStageEnum.None;
        else if (_model.Finished.Value)
            _stage.Value = RaceStageEnum.Ended;
        else
        {
            SimulateSeason(season, new(_model.EventId.Value, _model.SeasonNumber.Value));
            if (_stage.Value < RaceStageEnum.InProgress || _stage.Value == RaceStageEnum.Ended)
                _stage.Value = RaceStageEnum.InProgress;
            Simulate();
        }
    }

    void SimulateSeason(EventSeason<CalendarEventHandle> season, RaceEventId id)
    {
        _precalculatedRewards.Clear();
        var simulator = Simulator;
        if (_simulatedRaceId == id)
            return;
        _simulatedRaceId = id;
        var race = season.Config;
        simulator.Initialize(new()
        {
            Name = id.EventId,
            SeasonNumber = id.Seed,
            ParticipantsCount = race.ParticipantsCount,
            PointsTarget = race.PointsTarget,
            Collectable = race.Collectable,
            Duration = TimeSpan.MaxValue,
            PrizePlaces = race.RewardRanksCount,
            EasyMultiplier = race.EasyMultiplier,
            HardMultiplier = race.HardMultiplier,
            OpponentWeights = race.OpponentWeights,
            BotNameFilter = BotNameFilter,
        });
        _simulatedSeason.Value = id.Seed;
    }

    /// <summary>Lets everybody run until now, and looks whether that decides the race.</summary>
    void Simulate()
    {
        if (_stage.Value is not (RaceStageEnum.InProgress or RaceStageEnum.JustComplete))
            return;
        var season = Season;
        var player = RunOut ?? _model.Standing;
        var points = Math.Min(player.Points, season.Config.PointsTarget);   // more count for nothing: who comes in first is first
        Simulator.SetPlayerScore(new(points, Span(player.StartTime, player.PointsTime)));
        Simulator.Advance(RunOut != null ? Span(player.StartTime, season.End) : GetTimeSinceRaceStart());
        // A race that a wrong clock had decided goes on.
        _stage.Value = RunOut != null || IsRaceCompleteByRating() ? RaceStageEnum.JustComplete : RaceStageEnum.InProgress;
        _ratingChanges.OnNext(Unit.Default);
    }

    static TimeSpan Span(DateTime start, DateTime moment) => moment > start ? moment - start : TimeSpan.Zero;

    void CollectRewards(IReadOnlyList<RewardAmount.ResolvedReward> rewards, int place)
    {
        rewards.Redeem(GenericOperationSource.BattleEvent);
        var source = (RewardSource)Math.Min((int)RewardSource.RaceFirst + place, (int)RewardSource.RaceThird);
        RewardState.Show(new(RewardState.MakeEntries(rewards), source, _raceTitle.Get(), _raceResultDescription.Get(place + 1)));
    }
}
