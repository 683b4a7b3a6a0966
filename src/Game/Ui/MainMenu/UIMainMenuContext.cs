using System.Linq;
using Binding;
using Engine;
using Engine.Streams;
using Game.Background;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Shop;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>
/// Shows between levels what the player has, and the ways to everything else. The button that starts the next level is the
/// <see cref="UIMainMenuPlayButtonContext"/>, which comes and goes with this window.
/// </summary>
public sealed class UIMainMenuContext : BaseUIContext
{
    [InjectMark] readonly AmuletsModel _amulets = null!;
    [InjectMark] readonly AvatarRendererContext _portrait = null!;
    [InjectMark] readonly BurstParticlesController _bursts = null!;
    [InjectMark] readonly CurrencyModel _currencies = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly EnhancementsContext _enhancements = null!;
    [InjectMark] readonly GameEvents _events = null!;
    [InjectMark] readonly MonetizationPlanContext _plans = null!;
    [InjectMark] readonly OutfitShopContext _outfits = null!;
    [InjectMark] readonly PlayerModel _player = null!;
    [InjectMark] readonly ProgressModel _progress = null!;
    [InjectMark] readonly UnaskedWindowsContext _unasked = null!;

    /// <summary>What the button of the shop promises.</summary>
    public enum OfferType
    {
        None = 0,
        NoAds = 1,
        Special = 2,
    }

    const float BurstSeconds = 1, RecommendationSeconds = 1;

    readonly IntProperty _lives = new(), _diamonds = new(), _upgradePoints = new();
    readonly BoolProperty _isOutfitUnlocked = new(), _hasRecommendedOutfits = new();
    readonly SpriteProperty _avatar = new();
    readonly BoolProperty _canGetExtraLives = new(), _timeRegenActive = new(), _infinityLives = new(), _upgradePointsVisible = new();
    readonly BoolProperty _hasAvailableEnhancements = new(), _hasRecommendedEnhancements = new();
    readonly EnumProperty<OfferType> _offerType = new();
    readonly CommandProperty _playSparkleEffect = new();
    readonly TransformProperty _enhancementsButton = new();
    readonly StringProperty _timeToRegen = new("");
    long _shownSeconds;

    /// <summary>The button of the kitchen, for lessons that point at it.</summary>
    public Transform? EnhancementsButton => _enhancementsButton.Value;

    public void OpenSettings()
    {
        if (!IsStatesBusy)
            OpenState<SettingsState>();
    }

    public void OpenShop()
    {
        if (IsStatesBusy || !_hasAvailableEnhancements.Value)
            return;
        OpenState<EnhancementShopState>(new EnhancementShopState.ShopData());
    }

    public void OpenInAppShop()
    {
        if (IsStatesBusy)
            return;
        OpenState<InAppShopState>(new InAppShopState.StateData());
    }

    public void OpenExtraLives()
    {
        if (IsStatesBusy)
            return;
        OpenState<ExtraLivesState>(new ExtraLivesData());
    }

    public void OpenCharacterOutfit()
    {
        if (!IsStatesBusy)
            OpenState<CharacterOutfitState>();
    }

    /// <summary>Shows the planet of restaurants, from the one that stands behind the menu.</summary>
    public void OpenRestaurantsPreview()
    {
        if (IsStatesBusy)
            return;
        OpenState<RestaurantsPreviewState>(new RestaurantsPreviewState.PreviewData(MainMenuState.OfferedLevel.Restaurant));
    }

    /// <summary>Asks whether the player wants to leave the game, for there is nothing behind the menu.</summary>
    [GameHotkey(InputActionType.NavBack)]
    public void GoBack()
    {
        if (!CoreHub.States.IsCurrentAndIdle<MainMenuState>())
            return;   // the key was meant for a window that is just opening
        OpenState<CustomDialogState>(new CustomDialogState.DialogData(LocKeys.UI.WindowQuitMessage.Localize(),
        [
            new(IsPrimary: true, LocKeys.Common.No.Localize(), CloseOnClick: true, null),
            new(IsPrimary: false, LocKeys.Common.Yes.Localize(), CloseOnClick: false, static () => App.Quit()),
        ]));
    }

    protected override void OnPreload()
    {
        base.OnPreload();
        ParentThis<UIMainMenuPlayButtonContext>();
        ParentThis<UIDeliveryListContext>();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        var level = MainMenuState.OfferedLevel;
        FollowCurrencies(level);
        FollowOutfits(level);
        _plans.ObserveOfferAvailability
            .Subscribe(isAvailable => _offerType.Value = isAvailable ? OfferType.NoAds : OfferType.Special)
            .AddTo(OnDeactivateDisposables);
        CoreHub.GameScheduler.Schedule(LetCurrenciesArrive, WindowPriority.MainMenuBurstParticles, ScheduledTaskFlags.None)
            .AddTo(OnDeactivateDisposables);
        ScheduleLevelRewards();
        _amulets.ObserveLivesAmuletDeadline()
            .Subscribe(deadline => _infinityLives.Value = deadline > CoreHub.Time.Now)
            .AddTo(OnDeactivateDisposables);
        FollowEnhancements(level);
        _shownSeconds = -1;
        ShowLives();
    }

    void FollowEnhancements(LevelId level)
    {
        _enhancements.ActiveEnhancements.CountValue
            .Subscribe(count => _hasAvailableEnhancements.Value = count > 0)
            .AddTo(OnDeactivateDisposables);
        // The list of deliveries changes whenever an upgrade is bought or unpacked.
        _enhancements.DeliveredEnhancements.CountValue
            .Subscribe(_ => _hasRecommendedEnhancements.Value = _enhancements.GetRecommended(level) != null)
            .AddTo(OnDeactivateDisposables);
        if (_player.EnhancementShopVisited.Value)
            return;
        CoreHub.GameScheduler
            .Schedule(() => CheckRecommendedEnhancementAsync(level), WindowPriority.RecommendedEnhancement, ScheduledTaskFlags.None)
            .AddTo(OnDeactivateDisposables);
    }

    /// <summary>
    /// Opens the kitchen by itself once after each level that was won, if there is something to buy. When a box has arrived, the player
    /// sees that instead.
    /// </summary>
    async Task CheckRecommendedEnhancementAsync(LevelId level)
    {
        if (_player.EnhancementShopVisited.Value || _enhancements.HasAnyDelivered)
            return;
        if (_enhancements.GetRecommended(level) is not { } recommended || !_enhancements.CanPurchase(level, recommended))
            return;
        var token = GetOnDeactivateCancellationToken();
        await Wait.UnscaledSeconds(RecommendationSeconds, token);
        if (IsStatesBusy || !GetState<MainMenuState>().IsAutoWindowsAllowed(ignoreScheduler: true))
            return;
        _player.EnhancementShopVisited.Value = true;
        _unasked.Open(() => OpenState<EnhancementShopState>(new EnhancementShopState.ShopData(recommended.Id)));
        await Wait.Until(static () => !IsStatesBusy && CoreHub.States.Current is not EnhancementShopState, token);
    }

    void FollowCurrencies(LevelId level)
    {
        AppServicesHost.RemoteValues.EnhancementCurrency
            .Subscribe(currency => _upgradePointsVisible.Value = currency == EnhancementCurrency.UpgradePoints)
            .AddTo(OnDeactivateDisposables);
        _currencies.ObserveBalance(CurrencyTypeEnum.Hard)
            .Subscribe(balance => _diamonds.Value = balance)
            .AddTo(OnDeactivateDisposables);
        _currencies.ObserveBalance(CurrencyTypeHelpers.UpgradePointOf(level.Restaurant))
            .Subscribe(balance => _upgradePoints.Value = balance)
            .AddTo(OnDeactivateDisposables);
    }

    void FollowOutfits(LevelId level)
    {
        _portrait.Avatar.Subscribe(picture => _avatar.Value = picture).AddTo(OnDeactivateDisposables);
        _portrait.RenderAsync().Forget();   // the player may have changed his clothes
        var calendar = _databases.CalendarEventsConfig;
        var isOpen = _progress.Current.Select(level => calendar.IsUnlocked(CalendarFeatureNames.Outfit, level)).DistinctUntilChanged();
        isOpen.Subscribe(isUnlocked =>
        {
            _isOutfitUnlocked.Value = isUnlocked;
            if (isUnlocked)
                _events.OnEventPresentation.Invoke(new(EventPresentationKind.OutfitShop));
        }).AddTo(OnDeactivateDisposables);
        Observable.Merge(_currencies.ObserveBalance(CurrencyTypeEnum.Soft), _currencies.ObserveBalance(CurrencyTypeEnum.Hard),
                _enhancements.DeliveredEnhancements.CountValue)
            .ThrottleToFrameEnd()
            .Subscribe(_ => _hasRecommendedOutfits.Value = !_enhancements.IsAnyForSale(level) && _outfits.CanBuyAny)
            .AddTo(OnDeactivateDisposables);
    }

    /// <summary>What the player has won flies to its counters before anything else is shown.</summary>
    async Task LetCurrenciesArrive()
    {
        if (!_bursts.IsAnyBurstParticlesScheduled)
            return;
        if (_bursts.IsCurrencyCaptured(CurrencyTypeEnum.Soft, out _))
            _playSparkleEffect.Invoke();
        _bursts.LaunchAllScheduledBurstParticlesAsync().Forget();
        await Wait.RealSeconds(BurstSeconds, GetOnDeactivateCancellationToken());
    }

    /// <summary>Shows what the last level has brought besides its money. It is the player's already.</summary>
    void ScheduleLevelRewards()
    {
        if (GetState<MainMenuState>().Data is not { RewardsToPresent: { Count: > 0 } rewards } data)
            return;
        data.RewardsToPresent = null;
        const ScheduledTaskFlags flags = ScheduledTaskFlags.BlockInputUntilExecution | ScheduledTaskFlags.RequiresInput;
        CoreHub.GameScheduler.Schedule(() =>
        {
            RewardState.Show(new([.. rewards.Select(static reward => new RewardState.Entry(reward))], RewardSource.LevelCompletion));
            return CoreHub.States.WaitWhileState<RewardState>();
        }, WindowPriority.MainMenuLevelRewards, flags).AddTo(OnDeactivateDisposables);
    }

    protected override void OnUpdate()
    {
        if (CoreHub.IsGameRunning)
            ShowLives();
    }

    void ShowLives()
    {
        var seconds = _infinityLives.Value ? _amulets.LivesAmuletSecondsLeft : _player.SecondsToNextLife;
        if (_infinityLives.Value && seconds < 1)
            _infinityLives.Value = false;
        _lives.Value = _player.Lives.Value;
        _canGetExtraLives.Value = !_infinityLives.Value && _player.HasMissingLives;
        _timeRegenActive.Value = _infinityLives.Value || _player.HasMissingLives;
        if (seconds == _shownSeconds)
            return;   // the text would stay the same
        _shownSeconds = seconds;
        _timeToRegen.Value = TimeLeftFormatter.FormatClock(seconds);
    }
}
