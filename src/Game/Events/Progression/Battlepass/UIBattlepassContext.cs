using System.Reactive;
using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Level;
using Game.Progression;
using Game.Ui;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>
/// The season menu: a long line of steps with a free and a golden prize each. The divider stands before the first step that is
/// not reached, and the lamps above are lit as far as it has come.
/// </summary>
public sealed partial class UIBattlepassContext : ReturningContext
{
    [InjectMark] readonly BattlepassModel _model = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly GameEvents _gameEvents = null!;
    [InjectMark] readonly ParticleControllerContext _particles = null!;

    const float HintSeconds = 1.2f, BeforeUnlockSeconds = 0.5f, UnlockStepSeconds = 0.1f;

    public UIGarland Garland = null!;
    public EventReference UnlockFreeSound, UnlockGoldenSound;

    /// <summary>All steps of the season, the first one first.</summary>
    public readonly ListProperty<BattlepassListElement> Items = new();

    readonly StringProperty _estimatedTime = new("");
    readonly BoolProperty _vip = new(), _completed = new(), _tierReadyToUp = new();
    readonly BoolProperty _leftOffscreenRewards = new(), _rightOffscreenRewards = new();
    readonly IntProperty _tier = new(), _medals = new();
    readonly FloatProperty _tierPhase = new();
    readonly BoolProperty _mainRewardReady = new(), _victoriesCanBeCollected = new();
    readonly IntProperty _victories = new(), _victoriesMax = new();
    readonly FloatProperty _victoriesPhase = new();
    readonly TransformProperty _divider = new(), _ticket = new();
    readonly BoolProperty _dividerIsVisible = new(true);   // it must be seen once to say where it is
    readonly BattlePassContentProperty _contentSize = new();
    readonly Vector2Property _dividerPosition = new(), _activeSize = new(), _inactiveSize = new();
    (int Season, IReadOnlyList<BattlepassConfig.Level>? Levels) _preloaded;   // a new configuration brings new steps

    /// <summary>True when the window has shown how far the player has come, and stands still. Lessons wait for that.</summary>
    public bool IsWindowReady { get; private set; }

    BattlepassConfig Config => _databases.BattlepassConfig;

    public void ShowPremium()
    {
        if (!IsStatesBusy)
            UIBattlepassPremiumContext.Show();
    }

    public void CollectMainReward()
    {
        CoreHub.Events.OnButtonClicked.Invoke();
        if (!IsStatesBusy && _model.ConsumeExtraReward() is { } reward)
            ShowInWindow([reward], isGolden: true);
    }

    public void ScrollToLeftReward() => Items.ScrollTo(FindHiddenReward(OffScreenModes.HiddenCenterByMinBorder));

    public void ScrollToRightReward() => Items.ScrollTo(FindHiddenReward(OffScreenModes.HiddenCenterByMaxBorder));

    protected override void OnPreload()
    {
        base.OnPreload();
        var line = (_model.CurrentSeason.Value, Config.Levels);
        if (line == _preloaded)
            return;
        _preloaded = line;
        ConstructLine();
        Garland.TurnAllOff();
    }

    void ConstructLine()
    {
        Items.Clear();
        foreach (var tier in Config.AllTiers)
        {
            var item = new BattlepassListElement(tier, Config);
            item.OnClick1 += _ => ClickFreeReward(item);
            item.OnClick2 += _ => ClickGoldenReward(item);
            Items.Add(item);
        }
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _victoriesMax.Value = _model.MedalsPerExtraReward;
        _victories.FormatString = $"{{0}}/{_model.MedalsPerExtraReward}";
        SetInitialLockState(_model.VipActive.Value);
        _model.VipActive.Subscribe(isVip => _vip.Value = isVip).AddTo(OnDeactivateDisposables);
        _model.VipActive.Skip(1)
            .Subscribe(isVip => AnimateVipStateChangeAsync(isVip, GetOnDeactivateCancellationToken()).Forget())
            .AddTo(OnDeactivateDisposables);
        _contentSize.Recalculate();
        OnEachFrameOf(UpdateBonusTier, Signal(_completed), Signal(_vip));
        OnEachFrameOf(UpdateRewards, Signal(_model.FreeRewardsCollected), Signal(_model.GoldRewardsCollected), Signal(_model.VipActive));
        _model.Season.Subscribe(_ => UpdateTierProps()).AddTo(OnDeactivateDisposables);
        SeasonTime.Follow(_model.Season, _estimatedTime).AddTo(OnDeactivateDisposables);
        OnEachFrameOf(() =>
        {
            UpdateTierProps();
            UpdateBonusTier();
            if (IsWindowReady)   // otherwise it is the opening itself that exchanges medals
                Run(DelayedActivation(reset: false, scroll: false));
        }, Signal(_model.TotalMedals), Signal(_model.CurrentTier));
        _dividerPosition.Merge(_contentSize).Subscribe(_ => UpdateZones()).AddTo(OnDeactivateDisposables);
        _dividerPosition.Skip(1).Subscribe(_ => LightGarland()).AddTo(OnDeactivateDisposables);
        LocalizationService.OnLocaleChanged += UpdateTierProps;
        Disposable.Create(() => LocalizationService.OnLocaleChanged -= UpdateTierProps).AddTo(OnDeactivateDisposables);
        Run(DelayedActivation(reset: true, scroll: true));
    }

    protected override void OnDeactivate()
    {
        IsWindowReady = false;
        base.OnDeactivate();
    }

    static IObservable<Unit> Signal<T>(IObservable<T> source) => source.Select(static _ => Unit.Default);

    /// <summary>Does something at the end of each frame in which one of these has changed.</summary>
    void OnEachFrameOf(Action action, params IObservable<Unit>[] sources) =>
        Observable.Merge(sources).ThrottleToFrameEnd().Subscribe(_ => action()).AddTo(OnDeactivateDisposables);

    protected override void OnUpdate()
    {
        _leftOffscreenRewards.Value = FindHiddenReward(OffScreenModes.HiddenCenterByMinBorder) >= 0;
        _rightOffscreenRewards.Value = FindHiddenReward(OffScreenModes.HiddenCenterByMaxBorder) >= 0;
        if (IsWindowReady && _model.IsSeasonEnded && CoreHub.States.IsCurrentAndIdle<BattlepassState>())
            GoBack();   // the menu offers what is left
    }

    /// <summary>The first step with a reward for the player that lies behind a border of the list; -1 when there is none.</summary>
    int FindHiddenReward(OffScreenModes border)
    {
        for (var i = 0; i < Items.Count; i++)
            if (Items[i].HasReward && (Items[i].OffScreenMode & border) != 0)
                return i;
        return -1;
    }

    void UpdateTierProps(string locale) => UpdateTierProps();

    void UpdateTierProps()
    {
        var medals = _model.TotalMedals.Value;
        var reached = _model.CurrentTier.Value;
        _tier.Value = Math.Min(reached + 1, Math.Max(1, Config.Count));
        var needed = Config.GetTierInfo(reached + 1).MedalsNeeded;
        _completed.Value = needed <= 0;
        if (needed > 0)
            ShowMedals($"{{0}}/{needed}", Math.Clamp(medals / (float)needed, 0, 1));
        else if (reached > 0)
            ShowMedals(LocKeys.Common.BattlepassSeasonCompleted.Localize(), 1);
        else
            ShowMedals(LocKeys.Common.BattlepassSeasonNoseason.Localize(), 0);
        _medals.SetValueAndMarkDirty(medals, instant: false);
    }

    void ShowMedals(string format, float phase)
    {
        _medals.FormatString = format;
        _tierPhase.Value = phase;
        _tierReadyToUp.Value = phase >= 1;
    }

    void UpdateBonusTier()
    {
        _victoriesCanBeCollected.Value = _completed.Value && _vip.Value;
        _mainRewardReady.Value = _vip.Value && _model.ExtraRewardCount > 0;
        var medals = _model.IsComplete ? _model.TotalMedals.Value : 0;
        _victories.SetValueAndMarkDirty(medals, instant: false);
        _victoriesPhase.Value = medals / (float)_victoriesMax.Value;
    }

    void UpdateRewards()
    {
        foreach (var item in Items)
            item.UpdateStatus(_model, _shownTier);
    }

    void ClickFreeReward(BattlepassListElement item)
    {
        CoreHub.Events.OnButtonClicked.Invoke();
        if (item.FreeRewardCollectState.Value == CollectStateEnum.Available)
            Collect(item, isGolden: false, item.FreeRewardCollectState, item.FreeParticlePos);
        else
            Explain(item, isGolden: false, item.FreeRewardHintPoint, LocKeys.UI.WindowBattlepassBattlePointsRequiredMsg);
    }

    void ClickGoldenReward(BattlepassListElement item)
    {
        if (item.GoldRewardCollectState.Value == CollectStateEnum.Available)
            Collect(item, isGolden: true, item.GoldRewardCollectState, item.GoldParticlePos);
        else if (_vip.Value)
            Explain(item, isGolden: true, item.GoldenRewardHintPoint, LocKeys.UI.WindowBattlepassBattlePointsRequiredMsg);
        else
            Explain(item, isGolden: true, item.GoldenRewardHintPoint, LocKeys.UI.WindowBattlepassGoldenTicketRequiredMsg);
    }

    /// <summary>Gives the player the rewards of a step, and then shows them.</summary>
    void Collect(BattlepassListElement item, bool isGolden, EnumProperty<CollectStateEnum> state, TransformProperty source)
    {
        if (IsStatesBusy || _model.CollectTier(item.TierInfo, isGolden) is not { Count: > 0 } rewards)
            return;
        state.Value = CollectStateEnum.JustCollected;
        if (rewards.Count == 1)
            ShowHint(rewards[0], source.Value);
        else
            ShowInWindow(rewards, isGolden);
    }

    /// <summary>Says what lies in a box, or what is missing to get a prize. A prize that the player has taken needs no words.</summary>
    void Explain(BattlepassListElement item, bool isGolden, TransformProperty place, LocKey missing)
    {
        if (place.Value is not { } point)
            return;
        var position = ScreenPoints.Of(point);
        if (item.TierInfo.GetRewards(isGolden).Count > 1)
        {
            var rewards = Config.ResolveTierRewards(item.TierInfo, _model.CurrentSeason.Value, isGolden);
            UIGenericInfoPopupContext.Show(PopupRequest.CreateRewardDetails(position, PopupOrientation.Below, rewards));
        }
        else if (!_model.IsCollected(isGolden, item.TierInfo.Number))
            UIGenericInfoPopupContext.Show(PopupRequest.CreateTextHint(position, PopupOrientation.Below, missing.Localize()));
    }

    void ShowHint(RewardAmount.ResolvedReward reward, Transform? source)
    {
        CoreHub.SoundController.PlayUISound(UISoundType.Get);
        _particles.ShowReward(source, reward.Icon, reward.AmountText)?.SetShowTime(HintSeconds);
    }

    static void ShowInWindow(IReadOnlyList<RewardAmount.ResolvedReward> rewards, bool isGolden)
    {
        CoreHub.SoundController.PlayUISound(UISoundType.Get);
        RewardState.Show(new(RewardState.MakeEntries(rewards), isGolden ? RewardSource.Golden : RewardSource.Regular));
    }

    void SetInitialLockState(bool isVip)
    {
        foreach (var item in Items)
            item.ElementVipState.Value = isVip ? ElementVipStateEnum.Unlocked : ElementVipStateEnum.Locked;
    }

    /// <summary>Takes the locks from the golden prizes, one after the other.</summary>
    async Task AnimateVipStateChangeAsync(bool isVip, CancellationToken token)
    {
        SetInitialLockState(false);
        if (!isVip)
            return;
        await Wait.UnscaledSeconds(BeforeUnlockSeconds, token);
        if (_tier.Value > 1)
            CoreHub.SoundController.Play2DSound(UnlockGoldenSound);
        SayWhatTicketBrings();
        for (var i = 0; i < Items.Count; i++)
        {
            _gameEvents.OnBattlepassRewardUnlocked.Invoke();
            Items[i].ElementVipState.Value = ElementVipStateEnum.JustUnlocked;
            await Wait.UnscaledSeconds(UnlockStepSeconds, token);
        }
    }

    /// <summary>Tells whoever has paid that nothing comes at once.</summary>
    void SayWhatTicketBrings()
    {
        if (_ticket.Value is not { } ticket)
            return;
        var text = LocKeys.UI.WindowBattlepassTicketBought.Localize();
        UIGenericInfoPopupContext.Show(PopupRequest.CreateTextHint(ScreenPoints.Of(ticket), PopupOrientation.Above, text));
    }
}
