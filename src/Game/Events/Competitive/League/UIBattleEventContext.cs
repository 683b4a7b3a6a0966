using System.Reactive;
using System.Threading;
using Binding;
using Engine;
using Engine.Streams;
using Game.Level;
using Game.Models;
using Game.Shop;
using Game.Ui;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>
/// The rating of the league. The player's line stays at the edge while it is scrolled out of sight, and travels from where he
/// last saw it to its new place.
/// </summary>
public sealed partial class UIBattleEventContext : BaseUIContext
{
    [InjectMark] readonly AvatarRendererContext _avatars = null!;
    [InjectMark] readonly BattleEventContext _league = null!;
    [InjectMark] readonly BattleEventModel _model = null!;
    [InjectMark] readonly GameEvents _events = null!;
    [InjectMark] readonly PlayerModel _player = null!;

    /// <summary>How far from the centre of the list a line can be seen, counted in lines.</summary>
    public float VisibleRatingLinesAboveCenter = 3.05f, VisibleRatingLinesBelowCenter = 1.9f;

    /// <summary>The height of the visible part of the list, and of a line, in units of the interface.</summary>
    public float ScreenHeight = 782.7f, LineHeight = 128;

    [Authored] List<Color> _avatarBackgrounds = [];
    [Authored] EventReference _ratingChangeSound;

    readonly EnumProperty<BattleSkinType> _skin = new();
    readonly ListProperty<RatingElement> _rating = new();
    readonly IntProperty _participantsCount = new();
    readonly StringProperty _seasonTime = new("");
    readonly BoolProperty _isPresentation = new(), _isOver = new();
    readonly InstantFloatProperty _ratingScrollPosition = new();
    readonly IntProperty _playerRank = new(), _playerScore = new();
    readonly StringProperty _playerName = new("");
    readonly BoolProperty _playerHasPrize = new();
    readonly TransformProperty _playerPrizePosition = new();
    readonly CommandProperty _playerPrizeClick = new();
    readonly BoolProperty _showPlayerAboveRange = new(), _showPlayerBelowRange = new(), _isPlayerAnimated = new();
    readonly SpriteProperty _playerAvatar = new();
    readonly TransformProperty _aboveField = new(), _belowField = new();
    CancellationTokenSource? _animation;

    /// <summary>A line of the rating, with the competitor who stands there.</summary>
    public sealed class RatingElement : BaseListElementData
    {
        readonly BoolProperty _isVisible = new(), _isPlayer = new(), _hasPrize = new();
        readonly FloatProperty _expanded = new(1);
        readonly IntProperty _rank = new(), _score = new();
        readonly StringProperty _name = new("");
        readonly SpriteProperty _avatar = new();
        readonly ColorProperty _background = new();
        readonly EnumProperty<BattleSkinType> _skin = new();
        readonly CommandProperty _prizeClick = new();
        readonly TransformProperty _contentTransform = new(), _prizePosition = new();

        /// <summary>Taps on the prize, told with the place, counted from 1.</summary>
        public IObservable<int> PrizeClicks => _prizeClick.Select(_ => _rank.Value);

        public Transform? PrizePosition => _prizePosition.Value;

        public Transform? Content => _contentTransform.Value;

        public bool IsPlayer => _isPlayer.Value;

        public bool IsShown { set => _isVisible.Value = value; }

        /// <summary>Which cup it is, and so what the score counts.</summary>
        public BattleSkinType Skin { set => _skin.Value = value; }

        /// <summary>How much room the line takes, from none to all.</summary>
        public float Expanded { set => _expanded.Value = value; }

        public void Show(ICompetitor competitor, int index, bool isPlayer, bool hasPrize, Color background)
        {
            _rank.Value = index + 1;
            _score.Value = competitor.Score.Points;
            _name.Value = competitor.Name;
            _avatar.Value = competitor.Avatar;
            _isPlayer.Value = isPlayer;
            _hasPrize.Value = hasPrize;
            _background.Value = background;
        }
    }

    float LinesOnScreen => ScreenHeight / LineHeight;

    [GameHotkey(InputActionType.NavBack)]
    public void Close()
    {
        if (IsStatesBusy)
            return;
        CloseOrRemoveStateFromStack<BattleEventState>();
        _league.SetPresented();
    }

    public void Play()
    {
        if (IsStatesBusy)
            return;
        _league.SetPresented();
        UIMainMenuPlayButtonContext.PlayFromWindow();
    }

    public void Help()
    {
        if (!IsStatesBusy)
            OpenState<BattleEventHelpState>();
    }

    protected override void OnShadowClicked() => Close();

    protected override void OnActivate()
    {
        base.OnActivate();
        _model.TakePendingPoints();
        _skin.Value = _model.SkinType.Value;
        ResetLines();
        _league.RatingChanges.StartWith(Unit.Default).ThrottleToFrameEnd()
            .Subscribe(_ => UpdateRatingView()).AddTo(OnDeactivateDisposables);
        _playerPrizeClick.Subscribe(_ => ShowPrize(_league.PlayerIndex.Value, _playerPrizePosition.Value)).AddTo(OnDeactivateDisposables);
        _avatars.Avatar.Subscribe(avatar => _playerAvatar.Value = avatar).AddTo(OnDeactivateDisposables);
        _player.PlayerName.Subscribe(name => _playerName.Value = CompetitorName.Of(name)).AddTo(OnDeactivateDisposables);
        SeasonTime.Follow(_model.Season, _seasonTime).AddTo(OnDeactivateDisposables);
        _league.Stage.ThrottleToFrameEnd().Subscribe(ShowStage).AddTo(OnDeactivateDisposables);
    }

    protected override void OnDeactivate()
    {
        _animation?.Cancel();
        base.OnDeactivate();
    }

    protected override void OnUpdate()
    {
        if (IsActivated)
            KeepPlayerInSight();
    }

    void ShowStage(BattleStageEnum stage)
    {
        if (stage == BattleStageEnum.None)
        {
            CloseWhenIdleAsync().Forget();
            return;
        }
        _isPresentation.Value = stage == BattleStageEnum.Presentation;
        _isOver.Value = stage == BattleStageEnum.Rewards;
        _animation?.Cancel();
        _animation = CancellationTokenSource.CreateLinkedTokenSource(GetOnDeactivateCancellationToken());
        if (stage == BattleStageEnum.InProgress)
            AnimateProgressAsync(_animation.Token).Forget();
        else if (stage == BattleStageEnum.Rewards)
            AnimateRewardsAsync(_animation.Token).Forget();
    }

    /// <summary>Closes the window as soon as it has opened, when there is nothing to show any more.</summary>
    async Task CloseWhenIdleAsync()
    {
        await Wait.Until(static () => !IsStatesBusy, GetOnDeactivateCancellationToken());
        if (_league.Stage.Value == BattleStageEnum.None)
            Close();
    }

    void ShowPrize(int index, Transform? prize)
    {
        if (prize != null && _league.GetRewards(index) is { Count: > 0 } rewards)
            UIGenericInfoPopupContext.Show(PopupRequest.CreateRewardDetails(ScreenPoints.Of(prize), PopupOrientation.Below, rewards));
    }
}
