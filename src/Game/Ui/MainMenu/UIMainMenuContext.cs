using System.Linq;
using Binding;
using Engine;
using Engine.Streams;
using Game.Background;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Progression;
using Game.Shop;
using Game.Startup;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>
/// Where the player is between levels: what he has, and the ways to everything else. The button that starts the next level is the
/// <see cref="UIMainMenuPlayButtonContext"/>, which comes and goes with it.
/// </summary>
public sealed class UIMainMenuContext : BaseUIContext
{
    /// <summary>What the button of the shop promises.</summary>
    public enum OfferType
    {
        None = 0,
        NoAds = 1,
        Special = 2,
    }

    const float BurstSeconds = 1, RecommendationSeconds = 1;

    readonly IntProperty _lives = new(), _diamonds = new(), _upgradePoints = new();
    readonly BoolProperty _isOutfitUnlocked = new();
    readonly SpriteProperty _avatar = new();
    readonly BoolProperty _canGetExtraLives = new(), _timeRegenActive = new(), _infinityLives = new(), _upgradePointsVisible = new();
    readonly BoolProperty _hasAvailableEnhancements = new(), _hasRecommendedEnhancements = new();
    readonly EnumProperty<OfferType> _offerType = new();
    readonly CommandProperty _playSparkleEffect = new();
    readonly TransformProperty _enhancementsButton = new();
    readonly StringProperty _timeToRegen = new("");
    PlayerModel _player = null!;
    AmuletsModel _amulets = null!;
    long _shownSeconds;

    /// <summary>For lessons that point at it.</summary>
    public Transform? EnhancementsButton => _enhancementsButton.Value;

    public void OpenSettings()
    {
        if (!IsStatesBusy)
            SwitchState<SettingsState>(addToStack: true);
    }

    public void OpenShop()
    {
        if (!IsStatesBusy && _hasAvailableEnhancements.Value)
            OpenShop("");
    }

    /// <param name="enhancementId">The upgrade that is shown first.</param>
    static void OpenShop(string enhancementId)
    {
        SetStateData<EnhancementShopState>(new EnhancementShopState.ShopData(enhancementId));
        SwitchState<EnhancementShopState>(addToStack: true);
    }

    public void OpenInAppShop()
    {
        if (IsStatesBusy)
            return;
        SetStateData<InAppShopState>(new InAppShopState.StateData());
        SwitchState<InAppShopState>(addToStack: true);
    }

    public void OpenExtraLives()
    {
        if (IsStatesBusy)
            return;
        SetStateData<ExtraLivesState>(new ExtraLivesData());
        SwitchState<ExtraLivesState>(addToStack: true);
    }

    public void OpenCharacterOutfit()
    {
        if (!IsStatesBusy)
            SwitchState<CharacterOutfitState>(addToStack: true);
    }

    /// <summary>The planet begins at the restaurant that stands behind the menu.</summary>
    public void OpenRestaurantsPreview()
    {
        if (IsStatesBusy)
            return;
        SetStateData<RestaurantsPreviewState>(new RestaurantsPreviewState.PreviewData((GetState<MainMenuState>().Data?.Level ?? LevelId.First).Restaurant));
        SwitchState<RestaurantsPreviewState>(addToStack: true);
    }

    /// <summary>There is nothing behind the menu but the desktop. A window that is about to open over it does not hear the key yet.</summary>
    [GameHotkey(InputActionType.NavBack)]
    public void GoBack()
    {
        if (!CoreHub.States.IsCurrentAndIdle<MainMenuState>())
            return;
        SetStateData<CustomDialogState>(new CustomDialogState.DialogData(LocKeys.UI.WindowQuitMessage.Localize(),
        [
            new(IsPrimary: true, LocKeys.Common.No.Localize(), CloseOnClick: true, null),
            new(IsPrimary: false, LocKeys.Common.Yes.Localize(), CloseOnClick: false, static () => App.Quit()),
        ]));
        SwitchState<CustomDialogState>(addToStack: true);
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
        (_player, _amulets) = (CoreHub.Models.Get<PlayerModel>(), CoreHub.Models.Get<AmuletsModel>());
        FollowCurrencies(CoreHub.Models.Get<CurrencyModel>(), GetState<MainMenuState>().Data?.Level ?? LevelId.First);
        FollowOutfits();
        GetContext<MonetizationPlanContext>().ObserveOfferAvailability.Subscribe(isAvailable => _offerType.Value = isAvailable ? OfferType.NoAds : OfferType.Special).AddTo(OnDeactivateDisposables);
        CoreHub.GameScheduler.Schedule(LetCurrenciesArrive, WindowPriority.MainMenuBurstParticles, ScheduledTaskFlags.None).AddTo(OnDeactivateDisposables);
        ScheduleLevelRewards();
        _amulets.ObserveLivesAmuletDeadline().Subscribe(deadline => _infinityLives.Value = deadline > CoreHub.Time.Now).AddTo(OnDeactivateDisposables);
        FollowEnhancements(GetContext<EnhancementsContext>(), GetState<MainMenuState>().Data?.Level ?? LevelId.First);
        _shownSeconds = -1;
        ShowLives();
    }

    void FollowEnhancements(EnhancementsContext enhancements, LevelId level)
    {
        enhancements.ActiveEnhancements.CountValue.Subscribe(count => _hasAvailableEnhancements.Value = count > 0).AddTo(OnDeactivateDisposables);
        // What is bought or unpacked leaves the list of deliveries or comes to it.
        enhancements.DeliveredEnhancements.CountValue.Subscribe(_ => _hasRecommendedEnhancements.Value = enhancements.GetRecommended(level) != null).AddTo(OnDeactivateDisposables);
        if (!_player.EnhancementShopVisited.Value)
            CoreHub.GameScheduler.Schedule(() => CheckRecommendedEnhancementAsync(enhancements, level), WindowPriority.RecommendedEnhancement, ScheduledTaskFlags.None).AddTo(OnDeactivateDisposables);
    }

    /// <summary>The first time there is something to buy, the shop shows itself.</summary>
    async Task CheckRecommendedEnhancementAsync(EnhancementsContext enhancements, LevelId level)
    {
        if (_player.EnhancementShopVisited.Value || enhancements.GetRecommended(level) is not { } recommended || !enhancements.CanPurchase(level, recommended))
            return;
        var token = GetOnDeactivateCancellationToken();
        await Wait.UnscaledSeconds(RecommendationSeconds, token);
        if (IsStatesBusy || !GetState<MainMenuState>().IsAutoWindowsAllowed(ignoreScheduler: true))
            return;
        _player.EnhancementShopVisited.Value = true;
        OpenShop(recommended.Id);
        await Wait.Until(static () => !IsStatesBusy && CoreHub.States.Current is not EnhancementShopState, token);
    }

    void FollowCurrencies(CurrencyModel currencies, LevelId level)
    {
        AppServicesHost.RemoteValues.EnhancementCurrency.Subscribe(currency => _upgradePointsVisible.Value = currency == EnhancementCurrency.UpgradePoints).AddTo(OnDeactivateDisposables);
        currencies.ObserveBalance(CurrencyTypeEnum.Hard).Subscribe(balance => _diamonds.Value = balance).AddTo(OnDeactivateDisposables);
        currencies.ObserveBalance(CurrencyTypeHelpers.UpgradePointOf(level.Restaurant)).Subscribe(balance => _upgradePoints.Value = balance).AddTo(OnDeactivateDisposables);
    }

    /// <summary>The player's picture is taken anew when something has changed since the menu was last seen.</summary>
    void FollowOutfits()
    {
        var (calendar, portrait) = (GetContext<DatabasesContext>().CalendarEventsConfig, GetContext<AvatarRendererContext>());
        portrait.Avatar.Subscribe(picture => _avatar.Value = picture).AddTo(OnDeactivateDisposables);
        portrait.RenderAsync().Forget();
        CoreHub.Models.Get<ProgressModel>().Current.Select(level => calendar.IsUnlocked(CalendarFeatureNames.Outfit, level)).DistinctUntilChanged().Subscribe(isUnlocked =>
        {
            _isOutfitUnlocked.Value = isUnlocked;
            if (isUnlocked)
                StartState.Running?.Events.OnEventPresentation.Invoke(new(EventPresentationKind.OutfitShop));
        }).AddTo(OnDeactivateDisposables);
    }

    /// <summary>What the player has won flies to its counters before anything else is shown.</summary>
    async Task LetCurrenciesArrive()
    {
        var bursts = GetContext<BurstParticlesController>();
        if (!bursts.IsAnyBurstParticlesScheduled)
            return;
        if (bursts.IsCurrencyCaptured(CurrencyTypeEnum.Soft, out _))
            _playSparkleEffect.Invoke();
        bursts.LaunchAllScheduledBurstParticlesAsync().Forget();
        await Wait.RealSeconds(BurstSeconds, GetOnDeactivateCancellationToken());
    }

    /// <summary>What the last level has brought besides its money; it is the player's already.</summary>
    void ScheduleLevelRewards()
    {
        if (GetState<MainMenuState>().Data is not { RewardsToPresent: { Count: > 0 } rewards } data)
            return;
        data.RewardsToPresent = null;
        CoreHub.GameScheduler.Schedule(() =>
        {
            RewardState.Show(new([.. rewards.Select(static reward => new RewardState.Entry(reward))], RewardSource.LevelCompletion));
            return CoreHub.States.WaitWhileState<RewardState>();
        }, WindowPriority.MainMenuLevelRewards, ScheduledTaskFlags.BlockInputUntilExecution | ScheduledTaskFlags.RequiresInput).AddTo(OnDeactivateDisposables);
    }

    protected override void OnUpdate() => ShowLives();

    /// <summary>Texts are written only when they change.</summary>
    void ShowLives()
    {
        var seconds = _infinityLives.Value ? _amulets.LivesAmuletSecondsLeft : _player.SecondsToNextLife;
        if (_infinityLives.Value && seconds < 1)
            _infinityLives.Value = false;
        _lives.Value = _player.Lives.Value;
        _canGetExtraLives.Value = !_infinityLives.Value && _player.HasMissingLives;
        _timeRegenActive.Value = _infinityLives.Value || _player.HasMissingLives;
        if (seconds == _shownSeconds)
            return;
        _shownSeconds = seconds;
        _timeToRegen.Value = TimeLeftFormatter.FormatClock(seconds);
    }
}
