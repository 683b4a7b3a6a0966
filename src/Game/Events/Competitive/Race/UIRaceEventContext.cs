using System.Linq;
using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Engine.Streams;
using Game.Ui;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>
/// The race from its announcement to its prize. Competitors run from where the player last saw them to where they are now; what he has
/// not waited for counts as seen.
/// </summary>
public sealed partial class UIRaceEventContext : BaseUIContext
{
    [InjectMark] readonly RaceEventContext _race = null!;
    [InjectMark] readonly RaceEventModel _model = null!;

    // Seconds.
    const float LaneDelay = 0.5f, StartDelay = 0.5f, ShortestRun = 0.5f, LongestRun = 2.5f, SoundTail = 0.5f;

    /// <summary>What the last point is worth more than the others, as a share of the way that all points are worth alike.</summary>
    const float AcrossLine = 0.25f;

    [Authored] Sprite? _avatarPlaceholder;

    /// <summary>The sounds of a competitor who runs, and of one who comes in. They go on until their parameter "Stop" is 1.</summary>
    [Authored] EventReference _driveRegularSound, _driveVictorySound;

    readonly EnumProperty<RaceStageEnum> _stage = new();
    readonly StringProperty _seasonTime = new("");
    readonly IntProperty _target = new(), _playerRank = new(1);
    readonly ListProperty<ParticipantData> _rating = new();
    readonly StringProperty _winnerName1 = new(""), _winnerName2 = new(""), _winnerName3 = new("");
    readonly SpriteProperty _winnerAvatar1 = new(), _winnerAvatar2 = new(), _winnerAvatar3 = new();
    readonly RaceCompetitorComparer _laneOrder = new();
    readonly SoundInstanceGroup _sounds = new();
    readonly SerialDisposable _following = new();

    /// <summary>Does what the button says: set off, play, or take the prize.</summary>
    public void Action()
    {
        if (IsStatesBusy)
            return;
        switch (_stage.Value)
        {
            case RaceStageEnum.Presentation:
                _race.StartRace();
                break;
            case RaceStageEnum.InProgress:
                _race.SetPresented();
                UIMainMenuPlayButtonContext.PlayFromWindow();
                break;
            case RaceStageEnum.JustComplete when _race.IsRewardWon:
                _race.GoToRewards();
                break;
            case RaceStageEnum.JustComplete:
                CloseWindow();
                _race.FinishRace();
                break;
            case RaceStageEnum.Rewards:
                CollectReward();
                break;
        }
    }

    /// <summary>Shows the prize in place of the race.</summary>
    void CollectReward()
    {
        _race.SetPresented();   // before the next race takes the place of this one
        CoreHub.States.RemoveStateFromStack<RaceEventState>();
        if (!_race.CollectReward())
            GoBack();
    }

    /// <summary>Closes the window. When the race has ended, the player sees the result first.</summary>
    [GameHotkey(InputActionType.NavBack)]
    public void Back()
    {
        if (IsStatesBusy)
            return;
        if (_stage.Value is RaceStageEnum.JustComplete or RaceStageEnum.Rewards)
            Action();
        else
            CloseWindow();
    }

    public void CloseWindow()
    {
        _race.SetPresented();
        CloseOrRemoveStateFromStack<RaceEventState>();
    }

    public void Help()
    {
        if (!IsStatesBusy)
            OpenState<RaceEventHelpState>();
    }

    public void ForceUpdatePending() => _model.ApplyPendingPoints();

    protected override void OnShadowClicked() => Back();

    protected override void OnActivate()
    {
        base.OnActivate();
        _model.ApplyPendingPoints();
        _stage.Value = RaceStageEnum.None;
        _race.Stage.Subscribe(ShowStage).AddTo(OnDeactivateDisposables);
        _race.SimulatedSeason.Skip(1).Subscribe(_ => FollowRating()).AddTo(OnDeactivateDisposables);
        var clock = new SerialDisposable();
        OnDeactivateDisposables.Add(clock);
        _model.Season.CombineLatest(_model.RunOut, (_, _) => _race.Season).Subscribe(season =>
        {
            _target.Value = Math.Max(0, season.Config.PointsTarget);
            clock.Disposable = SeasonTime.Show(season, _seasonTime);
        }).AddTo(OnDeactivateDisposables);
    }

    protected override void OnDeactivate()
    {
        base.OnDeactivate();
        _following.Disposable = null;
        _sounds.Dispose();
    }

    protected override void OnDestroy()
    {
        _following.Dispose();
        _sounds.Dispose();
        base.OnDestroy();
    }

    void ShowStage(RaceStageEnum stage)
    {
        var former = _stage.Value;
        _stage.Value = stage;
        if (stage > RaceStageEnum.Presentation && former <= RaceStageEnum.Presentation)
            FollowRating();
        if (stage > RaceStageEnum.JustComplete)
            UpdateRewardsView();
    }

    /// <summary>Closes the window when the season has ended without a result: there is nothing more to see.</summary>
    protected override void OnUpdate()
    {
        if (IsActivated && _stage.Value == RaceStageEnum.None && !IsStatesBusy)
            CloseWindow();
    }

    void FollowRating()
    {
        var cancellation = CancellationTokenSource.CreateLinkedTokenSource(GetOnDeactivateCancellationToken());
        _following.Disposable = Disposable.Create(cancellation.Cancel);
        FollowRatingAsync(cancellation.Token).Forget();
    }

    /// <summary>Shows how everybody runs. What happens meanwhile is shown when they stand again.</summary>
    async Task FollowRatingAsync(CancellationToken token)
    {
        var hasNews = false;
        using var news = _race.RatingChanges.Subscribe(_ => hasNews = true);
        while (true)
        {
            hasNews = false;
            await UpdateParticipantPositionsAsync(token);
            while (!hasNews)
                await Wait.NextFrame(token);
        }
    }

    Task UpdateParticipantPositionsAsync(CancellationToken token)
    {
        var player = _race.PlayerIndex.Value;
        var tracks = _race.Rating.Select(static (participant, place) => (Participant: participant, Place: place))
            .OrderByDescending(static track => track.Participant, _laneOrder).ToList();
        SetLaneCount(tracks.Count);
        var runs = new List<Task>();
        for (var index = 0; index < tracks.Count; index++)
        {
            var lane = _rating[index];
            var (participant, place) = tracks[index];
            var isPlayer = place == player;
            lane.SetParticipant(participant.Name, participant.Avatar, index, isPlayer, isLast: index == tracks.Count - 1);
            lane.SetRank(place + 1, _race.HasPrize(place));
            var score = participant.Score.Points;
            var shown = isPlayer ? _model.PlayerShownPoints.Value : _model.GetOpponentShownPoints(participant.Name);
            if (shown >= score)
            {
                SetProgress(lane, score, score);
                continue;
            }
            if (isPlayer)
                _model.SetPlayerShownPoints(score);
            else
                _model.SetOpponentShownPoints(participant.Name, score);
            SetProgress(lane, shown, shown);
            runs.Add(AnimateProgressChangeAsync(lane, shown, score, runs.Count * LaneDelay, token));
        }
        _playerRank.Value = player + 1;
        return Task.WhenAll(runs);
    }

    void SetLaneCount(int count)
    {
        while (_rating.Count < count)
        {
            var lane = new ParticipantData();
            lane.ObservePrizeClick().Subscribe(ShowPrizeDetails);
            _rating.Add(lane);
        }
        while (_rating.Count > count)
            _rating.RemoveAt(_rating.Count - 1);
    }

    /// <param name="place">Where the competitor is on his way, counted in points.</param>
    void SetProgress(ParticipantData lane, int points, float place) => lane.SetProgress(points, FindWay(place, _target.Value));

    /// <summary>
    /// The share of the lane that is behind a competitor. The last point leads him across the line with his whole cart, and so it is worth
    /// more way than each of the others.
    /// </summary>
    static float FindWay(float place, int target)
    {
        if (target <= 0)
            return 0;
        var lastPoint = Math.Clamp(place - target + 1, 0, 1);
        return (place / target + lastPoint * AcrossLine) / (1 + AcrossLine);
    }

    async Task AnimateProgressChangeAsync(ParticipantData lane, int from, int to, float delay, CancellationToken token)
    {
        await Wait.UnscaledSeconds(delay, token);
        var isDash = to >= _target.Value;
        var duration = Math.Clamp((to - from) / (float)Math.Max(1, _target.Value), 0, 1) * LongestRun + ShortestRun;
        var sound = _sounds.CreateInstance(isDash ? _driveVictorySound : _driveRegularSound);
        var stop = sound?.AddParameter("Stop");
        sound?.Start();
        await Wait.UnscaledSeconds(StartDelay, token);
        for (var time = 0f; time <= duration; time += Time.Delta)
        {
            if (time >= duration - SoundTail)
                stop?.SetValue(1);
            var phase = time / duration;
            var place = from + (to - from) * (isDash ? Phase.EaseInSine(0, 1, phase) : Phase.EaseInOutSine(0, 1, phase));
            SetProgress(lane, (int)MathF.Round(place), place);
            await Wait.NextFrame(token);
        }
        SetProgress(lane, to, to);
    }

    void UpdateRewardsView()
    {
        _playerRank.Value = _race.PlayerIndex.Value + 1;
        ShowWinner(0, _winnerName1, _winnerAvatar1);
        ShowWinner(1, _winnerName2, _winnerAvatar2);
        ShowWinner(2, _winnerName3, _winnerAvatar3);
    }

    /// <summary>Shows who has come in at a place. As long as it is free, nobody knows his name.</summary>
    void ShowWinner(int place, StringProperty name, SpriteProperty avatar)
    {
        var winner = _race.Rating.ElementAtOrDefault(place);
        var hasComeIn = winner != null && winner.Score.Points >= _target.Value;
        name.Value = hasComeIn ? winner!.Name : "???";
        avatar.Value = hasComeIn ? winner!.Avatar : _avatarPlaceholder;
    }

    void ShowPrizeDetails(int lane)
    {
        if (lane >= _rating.Count || _rating[lane].PrizePosition is not { } prize)
            return;
        var rewards = _race.GetRewards(_rating[lane].Rank - 1);
        UIGenericInfoPopupContext.Show(PopupRequest.CreateRewardDetails(ScreenPoints.Of(prize), PopupOrientation.Above, rewards));
    }
}
