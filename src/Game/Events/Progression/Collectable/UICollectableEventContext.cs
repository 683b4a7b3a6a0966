using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Level;
using Game.Ui;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

using EventConfig = CollectableEventsConfig.EventConfig;
using TierInfo = CollectableEventsConfig.TierInfo;

/// <summary>The window of the like hunt: all its prizes in a line, and how far the player is.</summary>
public sealed class UICollectableEventContext : ReturningContext
{
    [InjectMark] readonly CollectableEventsModel _model = null!;
    [InjectMark] readonly GameEvents _gameEvents = null!;

    readonly BoolProperty _isFirstRewardCollected = new(), _completed = new(), _tierReadyToUp = new();
    readonly StringProperty _seasonTime = new(""), _mainCount = new("");
    readonly SpriteProperty _currentReward = new(), _eventIcon = new(), _eventBackground = new(), _mainIcon = new();
    readonly EnumProperty<CompetitiveEventKind> _type = new();
    readonly ListProperty<CollectableEventElement> _items = new();
    readonly IntProperty _events = new();
    readonly FloatProperty _tierPhase = new(), _progressPhase = new();
    readonly SerialDisposable _timeUpdater = new();
    EventConfig? _config;

    public enum CollectStateEnum
    {
        Unknown = 0,
        Locked = 1,
        Available = 2,
        Collected = 4,
    }

    /// <summary>A step in the line of prizes.</summary>
    public sealed class CollectableEventElement : MultiClickListElementData
    {
        public readonly EnumProperty<CollectStateEnum> CollectState = new();
        public readonly StringProperty Count = new("");
        public readonly SpriteProperty Icon = new();
        public readonly IntProperty Tier = new();

        public TierInfo TierInfo { get; private set; }

        public void Show(in TierInfo tier, EventConfig config)
        {
            TierInfo = tier;
            Tier.Value = tier.Number;
            Icon.Value = config.GetRewardIcon(tier);
            Count.Value = tier.Rewards.Count == 1 ? tier.Rewards[0].AmountText : "";
        }

        public void UpdateStatus(int reached) => CollectState.Value = (TierInfo.Number - reached) switch
        {
            <= 0 => CollectStateEnum.Collected,
            1 => CollectStateEnum.Available,
            _ => CollectStateEnum.Locked,
        };
    }

    public void Help()
    {
        if (!IsStatesBusy)
            OpenState<CollectableEventHelpState>();
    }

    /// <summary>Leads to the next level.</summary>
    public void Play()
    {
        if (!IsStatesBusy)
            UIMainMenuPlayButtonContext.PlayFromWindow();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _config = _model.Season.Value.Config;
        if (_config != null)
            ShowEvent(_config);
        _model.Season.Subscribe(Follow).AddTo(OnDeactivateDisposables);
        Observable.Merge(_model.Points, _model.CurrentTier).ThrottleToFrameEnd()
            .Subscribe(_ => UpdateTierProps()).AddTo(OnDeactivateDisposables);
        _model.FirstRewardCollected.Subscribe(_ => UpdateTierProps()).AddTo(OnDeactivateDisposables);
        LocalizationService.LocaleChanged.Subscribe(_ => UpdateTierProps()).AddTo(OnDeactivateDisposables);
    }

    protected override void OnDeactivate()
    {
        base.OnDeactivate();
        _timeUpdater.Disposable = null;
    }

    void ShowEvent(EventConfig config)
    {
        if (!_model.FirstRewardCollected.Value)
            _gameEvents.OnEventPresentation.Invoke(new(EventPresentationKind.Collectable, config.EventType.ToString()));
        _model.PresentationShown.Value = true;
        _type.Value = config.EventType;
        _eventIcon.Value = config.EventIcon;
        while (_items.Count < config.Tiers.Count)
            AddElement();
        _items.AddOrRemoveDiff(config.Tiers.Count);
        for (var i = 0; i < _items.Count; i++)
            _items[i].Show(config.GetTierInfo(i + 1), config);
        ScrollToNextAsync(GetOnDeactivateCancellationToken()).Forget();
        if (_items.Count == 0)
            return;
        _mainCount.Value = _items[^1].Count.Value;
        _mainIcon.Value = _items[^1].Icon.Value;
    }

    void AddElement()
    {
        var element = _items.Add();
        element.OnClick1 += _ => ShowRewards(element);
    }

    /// <summary>Shows what lies in a box. Exactly this will be the player's.</summary>
    void ShowRewards(CollectableEventElement element)
    {
        if (_config == null || element.TierInfo.Rewards.Count < 2 || element.LinkedSceneObject is not { } view)
            return;
        var rewards = _config.ResolveTierRewards(element.TierInfo, _model.SavedSeasonNumber.Value);
        UIGenericInfoPopupContext.Show(PopupRequest.CreateRewardDetails(ScreenPoints.Of(view.Transform), PopupOrientation.Below, rewards));
    }

    async Task ScrollToNextAsync(CancellationToken token)
    {
        await Wait.Frames(2, token);
        _items.ScrollTo(Math.Min(_model.CurrentTier.Value, _items.Count - 1));
    }

    /// <summary>Shows how much time is left, and closes the window when its like hunt is over.</summary>
    void Follow(EventSeason<EventConfig?> season)
    {
        if (season.IsActive && season.Config == _config)
            _timeUpdater.Disposable = SeasonTime.Show(season, _seasonTime);
        else
            LeaveAsync(GetOnDeactivateCancellationToken()).Forget();
    }

    static async Task LeaveAsync(CancellationToken token)
    {
        await Wait.While(static () => IsStatesBusy, token);
        GoBack();
    }

    void UpdateTierProps()
    {
        if (_config == null)
            return;
        var points = _model.Points.Value;
        var tier = _model.CurrentTier.Value;
        foreach (var element in _items)
            element.UpdateStatus(tier);
        _isFirstRewardCollected.Value = _model.FirstRewardCollected.Value;
        _eventBackground.Value = _isFirstRewardCollected.Value ? _config.IdleBackground : _config.PresentBackground;
        var next = _config.GetTierInfo(tier + 1);
        _completed.Value = next.IsNone;
        if (next.IsNone)
        {
            var hasSteps = tier > 0;
            var text = hasSteps ? LocKeys.Common.BattlepassSeasonCompleted : LocKeys.Common.BattlepassSeasonNoseason;
            _events.FormatString = text.Localize();
            _tierPhase.Value = hasSteps ? 1 : 0;
            _progressPhase.Value = hasSteps ? 1 : 0;
        }
        else
        {
            _events.FormatString = $"{{0}}/{next.ItemsNeeded}";
            _tierPhase.Value = Math.Clamp((float)points / Math.Max(next.ItemsNeeded, 1), 0, 1);
            _progressPhase.Value = _items.Count > 1 ? (_tierPhase.Value + tier - 1) / (_items.Count - 1) : 0;
            _currentReward.Value = _config.GetRewardIcon(next);
        }
        _tierReadyToUp.Value = _tierPhase.Value >= 1;
        _events.SetValueAndMarkDirty(points, instant: false);
    }
}
