using System.Linq;
using System.Reactive.Disposables;
using Binding;
using Engine;
using Engine.Streams;
using Game.Background;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Shop;
using Game.Startup;
using Services.Ads;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>Sells better equipment for the restaurant. What is bought has to be delivered, and who cannot wait pays for speed.</summary>
public sealed partial class UIEnhancementShopContext : BaseUIContext
{
    public enum ProgressStageEnum
    {
        /// <summary>The restaurant does not have the equipment yet.</summary>
        InitialLock = 0,

        /// <summary>The next level comes with a later level of the restaurant.</summary>
        UpgradeLock = 1,
        InProgress = 2,
        Complete = 3,
    }

    readonly TransformProperty _buyButton = new(), _speedUpButton = new();
    readonly LocalizedStringProperty _name = new(), _description = new();
    readonly SpriteProperty _icon = new(), _upgradeCurrencyIcon = new();
    readonly BoolProperty _isAvailableForPurchase = new(), _isMaxLevel = new(), _canUpgrade = new(), _selectedEnhancementLocked = new(), _useUpgradePoints = new();
    readonly BoolProperty _isDeliveryVisible = new(), _isDeliveryComplete = new(), _isVisibleAdButton = new(), _isVisibleSpeedUpButton = new(), _isSpeedUpFree = new();
    readonly BoolProperty _isAdReady = new(), _isFreeAds = new();
    readonly BoolProperty _canClose = new(true), _canRequestNotifications = new(true);
    readonly CommandProperty _completeEnhancementCommand = new();
    readonly StringProperty _deliveryTime = new(""), _enhancementUnlockLevel = new("");
    readonly FloatProperty _deliveryProgress = new();
    readonly IntProperty _upgradePrice = new(), _speedUpPrice = new(), _upgradePoints = new();
    readonly ListProperty<EnhancementsDiffElement> _diffs = new();
    readonly ListProperty<EnhancementTabElement> _enhancementTabs = new();
    readonly ReactiveValue<EnhancementConfig?> _selectedEnhancement = new(), _recommendedEnhancement = new();
    readonly CompositeDisposable _enhancementDisposables = [];
    EnhancementsContext _enhancements = null!;
    DatabasesContext _databases = null!;
    CurrencyModel _currencies = null!;
    CurrencyTypeEnum _upgradeCurrency = CurrencyTypeEnum.Soft;   // stays as long as the shop is open

    public string? SelectedEnhancement => _selectedEnhancement.Value?.Id;

    public CurrencyAmount SelectedEnhancementPrice => new(_upgradeCurrency, _upgradePrice.Value);

    static LevelId CurrentLevel => GetState<MainMenuState>().Data?.Level ?? LevelId.First;

    /// <summary>The next level is open, and paid for if the player wants it.</summary>
    public bool CanBuy => _isAvailableForPurchase.Value && _canUpgrade.Value;

    public Transform? GetEnhancementTab(string id) => _enhancementTabs.FirstOrDefault(tab => tab.Config.Id == id)?.Transform;

    public void Select(EnhancementConfig config) => _selectedEnhancement.Value = config;

    /// <summary>Money goes only for what is sent on its way.</summary>
    public void Buy()
    {
        CoreHub.Events.OnButtonClicked.Invoke();
        if (IsStatesBusy || _selectedEnhancement.Value is not { } config || !_enhancements.IsNextLevelForSale(CurrentLevel, config))
            return;
        var price = _enhancements.GetNextLevel(config).GetPrice(_upgradeCurrency);
        if (!TryPay(price, config.Name))
            return;
        _enhancements.PurchaseNextLevel(config.Id);
        _recommendedEnhancement.Value = _enhancements.GetRecommended(CurrentLevel);
        if (_canRequestNotifications.Value && GetContext<NotificationsContext>().GetPermissionStatus() == SimplifiedPermissionStatus.NotAsked)
            AskForNotifications();
    }

    /// <summary>Only now, when there is something to wait for. Who closes the question is asked another time.</summary>
    static void AskForNotifications()
    {
        var notifications = GetContext<NotificationsContext>();
        SetStateData<CustomDialogState>(new CustomDialogState.DialogData(LocKeys.UI.WindowNotificationsPopupMessage.Localize(),
        [
            new(IsPrimary: false, LocKeys.Common.Later.Localize(), CloseOnClick: true, notifications.PostponePrePermissionRequest),
            new(IsPrimary: false, LocKeys.Common.No.Localize(), CloseOnClick: true, notifications.DenyPrePermissionRequest),
            new(IsPrimary: true, LocKeys.Common.Yes.Localize(), CloseOnClick: true, notifications.RequestPermission),
        ], closeCallback: notifications.PostponePrePermissionRequest));
        SwitchState<CustomDialogState>(addToStack: true);
        notifications.SetPrePermissionAsked();
    }

    [GameHotkey(InputActionType.NavBack)]
    public void Back()
    {
        if (!IsStatesBusy && _canClose.Value)
            GoBack();
    }

    protected override void OnShadowClicked() => Back();

    protected override void OnActivate()
    {
        base.OnActivate();
        (_enhancements, _databases, _currencies) = (GetContext<EnhancementsContext>(), GetContext<DatabasesContext>(), CoreHub.Models.Get<CurrencyModel>());
        CoreHub.Models.Get<PlayerModel>().EnhancementShopVisited.Value = true;
        _shownDelivery = null;
        FollowUpgradeCurrency();
        AdsManager.Instance.IsRewardedReadyProp.Subscribe(isReady => _isAdReady.Value = isReady).AddTo(OnDeactivateDisposables);
        AdsManager.Instance.IsFreeAdsProp.Subscribe(isFree => _isFreeAds.Value = isFree).AddTo(OnDeactivateDisposables);
        _recommendedEnhancement.Value = _enhancements.GetRecommended(CurrentLevel);
        ShowTabs();
        if (FindFirst() is not { } first)
        {
            Prod.LogError("[ENHANCEMENT SHOP] not found init selected enhancement", this);
            return;
        }
        _selectedEnhancement.Value = first;
        _selectedEnhancement.Select(config => _enhancements.ObserveEnhancementState(config!.Id).Select(state => (config, state))).Switch()
            .Subscribe(selected => ShowPanel(selected.config, selected.state)).AddTo(OnDeactivateDisposables);
        _selectedEnhancement.CombineLatest(_recommendedEnhancement).Subscribe(marked => MarkTabs(marked.First, marked.Second)).AddTo(OnDeactivateDisposables);
        var features = GetState<StartState>().GameFeatures;
        features.ObserveEnabled(GameFeature.EnhancementsWindowCloseButton).Subscribe(isEnabled => _canClose.Value = isEnabled).AddTo(OnDeactivateDisposables);
        features.ObserveEnabled(GameFeature.EnhancementsWindowCloseButton).CombineLatest(features.ObserveEnabled(GameFeature.EnhancementsWindowRequestNotifications), static (a, b) => a && b)
            .Subscribe(isAllowed => _canRequestNotifications.Value = isAllowed).AddTo(OnDeactivateDisposables);
        ScrollToAsync(first).Forget();
    }

    void FollowUpgradeCurrency()
    {
        _upgradeCurrency = EnhancementsContext.GetUpgradeCurrency(CurrentLevel);
        (_useUpgradePoints.Value, _upgradeCurrencyIcon.Value) = (_upgradeCurrency != CurrencyTypeEnum.Soft, _currencies.GetIcon(_upgradeCurrency));
        _currencies.ObserveBalance(_upgradeCurrency).Subscribe(balance => _upgradePoints.Value = balance).AddTo(OnDeactivateDisposables);
        _upgradePoints.CombineLatest(_upgradePrice, static (balance, price) => balance >= price).Subscribe(isEnough => _canUpgrade.Value = isEnough).AddTo(OnDeactivateDisposables);
    }

    async Task ScrollToAsync(EnhancementConfig config)
    {
        await Wait.NextFrame(GetOnDeactivateCancellationToken());   // until the column has its length
        _enhancementTabs.ScrollTo(_enhancementTabs.IndexOf(_enhancementTabs.First(tab => tab.Config == config)), 0);
    }

    protected override void OnDeactivate()
    {
        _enhancementDisposables.Clear();
        base.OnDeactivate();
    }

    protected override void OnUpdate()
    {
        if (IsActivated && _selectedEnhancement.Value is { } config)
            ShowDelivery(config);
    }

    EnhancementConfig? FindFirst()
    {
        var id = GetState<EnhancementShopState>().Data?.EnhancementId;
        var wanted = string.IsNullOrEmpty(id) ? _recommendedEnhancement.Value ?? _enhancements.GetNextDelivery() : _enhancements.ActiveEnhancements.FirstOrDefault(config => config.Id == id);
        return _enhancementTabs.Any(tab => tab.Config == wanted) ? wanted : _enhancementTabs[0]?.Config;
    }

    void ShowTabs()
    {
        _enhancementDisposables.Clear();
        _enhancementTabs.Clear();
        foreach (var config in _enhancements.ActiveEnhancements)
        {
            if (config.TotalEnhancementLevels < 2)
                continue;
            var tab = new EnhancementTabElement(config);
            tab.OnClick += _ => Select(config);
            _enhancements.ObserveEnhancementState(config.Id).Subscribe(state =>
            {
                var (next, stage, opensWith) = FindProgress(config, state);
                tab.Show(state, config.GetLevel(next), stage, opensWith);
                LoadIconAsync(config.GetLevel(next), icon => tab.Icon = icon).Forget();
            }).AddTo(_enhancementDisposables);
            _enhancementTabs.Add(tab);
        }
    }

    void MarkTabs(EnhancementConfig? selected, EnhancementConfig? recommended)
    {
        foreach (var tab in _enhancementTabs)
            tab.Mark(tab.Config == selected, tab.Config == recommended);
    }

    /// <summary>The level to show, how far the player is, and the level of the restaurant that opens what is locked.</summary>
    (int Next, ProgressStageEnum Stage, int OpensWith) FindProgress(EnhancementConfig config, EnhancementUpgradeState state)
    {
        var current = CurrentLevel.Level;
        var first = config.FirstRestaurantLevel;
        if (first >= current)
            return (0, ProgressStageEnum.InitialLock, first + 1);
        var next = state.Level + 1;
        if (next >= config.TotalEnhancementLevels)
            return (config.TotalEnhancementLevels - 1, ProgressStageEnum.Complete, 0);
        // What is on its way was open when it was bought.
        var opensWith = _enhancements.GetRestaurantLevelLock(config, next) + 1;
        return (next, opensWith > current && state.DeliveryState == DeliveryState.None ? ProgressStageEnum.UpgradeLock : ProgressStageEnum.InProgress, opensWith);
    }

    void ShowPanel(EnhancementConfig config, EnhancementUpgradeState state)
    {
        GetState<EnhancementShopState>().Data?.EnhancementId = config.Id;
        var (next, stage, opensWith) = FindProgress(config, state);
        var level = config.GetLevel(next);
        (_name.Value, _description.Value, _upgradePrice.Value) = (level.LocalizedName, level.Description, level.GetPrice(_upgradeCurrency).Amount);
        _isMaxLevel.Value = stage == ProgressStageEnum.Complete;
        _isAvailableForPurchase.Value = stage == ProgressStageEnum.InProgress && state.DeliveryState == DeliveryState.None;
        _selectedEnhancementLocked.Value = stage is ProgressStageEnum.InitialLock or ProgressStageEnum.UpgradeLock;
        _enhancementUnlockLevel.Value = LocKeys.Common.LevelNum.Localize(opensWith);
        ShowDiffs(config, Math.Min(state.Level, config.TotalEnhancementLevels - 1), next, isShown: stage != ProgressStageEnum.InitialLock);
        LoadIconAsync(level, icon =>
        {
            if (_selectedEnhancement.Value == config)   // the player may have gone on meanwhile
                _icon.Value = icon;
        }).Forget();
        if (_enhancements.TryUpdateLastShopLevel(config.Id) && stage == ProgressStageEnum.Complete)
            _completeEnhancementCommand.Invoke();
    }

    void ShowDiffs(EnhancementConfig config, int prev, int next, bool isShown)
    {
        var row = 0;
        foreach (var diff in isShown ? EnhancementEffectsCalculator.GetDiffs(config.GetLevel(prev), config.GetLevel(next), config.GetLevel(0), config.GetLevel(config.TotalEnhancementLevels - 1)) : [])
        {
            if (!_databases.EnhancementParametersDB.TryGet(diff.Type, out var display))
                continue;
            if (row == _diffs.Count)
                _diffs.Add(new());
            _diffs[row++].Show(diff, display);
        }
        for (; row < _diffs.Count; row++)
            _diffs[row].Disable();
    }

    async Task LoadIconAsync(EnhancementLevelData level, Action<Sprite?> show)
    {
        var icon = await (level.GetFirstTargetLevel()?.LoadIcon(IconSize.Large) ?? Task.FromResult<Sprite?>(null));
        if (!IsDestroyed)
            show(icon);
    }

    static bool TryPay(CurrencyAmount price, string item)
    {
        var isPaid = GetContext<PurchaseContext>().TryPay(price, GenericOperationSource.EnhancementShop, item);
        CoreHub.SoundController.PlayUISound(isPaid ? UISoundType.Pay : UISoundType.DefaultBtn);
        return isPaid;
    }
}
