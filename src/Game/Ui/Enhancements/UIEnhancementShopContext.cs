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
using Services.Ads;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>The kitchen, which sells upgrades. An upgrade that the player has bought still has to be delivered.</summary>
public sealed partial class UIEnhancementShopContext : BaseUIContext
{
    [InjectMark] readonly AdsManager _ads = null!;
    [InjectMark] readonly CurrencyModel _currencies = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly EnhancementsContext _enhancements = null!;
    [InjectMark] readonly GameSessionContext _session = null!;
    [InjectMark] readonly NotificationsContext _notifications = null!;
    [InjectMark] readonly PlayerModel _player = null!;
    [InjectMark] readonly PurchaseContext _purchases = null!;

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
    readonly BoolProperty _isAvailableForPurchase = new(), _isMaxLevel = new(), _selectedEnhancementLocked = new();
    readonly BoolProperty _canUpgrade = new(), _useUpgradePoints = new();
    readonly BoolProperty _isDeliveryVisible = new(), _isDeliveryComplete = new();
    readonly BoolProperty _isVisibleAdButton = new(), _isVisibleSpeedUpButton = new(), _isSpeedUpFree = new();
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
    CurrencyTypeEnum _upgradeCurrency = CurrencyTypeEnum.Soft;   // stays as long as the shop is open

    public string? SelectedEnhancement => _selectedEnhancement.Value?.Id;

    public CurrencyAmount SelectedEnhancementPrice => new(_upgradeCurrency, _upgradePrice.Value);

    static LevelId CurrentLevel => MainMenuState.OfferedLevel;

    /// <summary>True when the next level is open, and the player can pay for it.</summary>
    public bool CanBuy => _isAvailableForPurchase.Value && _canUpgrade.Value;

    public Transform? GetEnhancementTab(string id) => _enhancementTabs.FirstOrDefault(tab => tab.Config.Id == id)?.Transform;

    public void Select(EnhancementConfig config) => _selectedEnhancement.Value = config;

    public void Buy()
    {
        CoreHub.Events.OnButtonClicked.Invoke();
        if (IsStatesBusy || _selectedEnhancement.Value is not { } config)
            return;
        if (!_enhancements.IsNextLevelForSale(CurrentLevel, config))
            return;   // nothing would be sent for the money
        var price = _enhancements.GetNextLevel(config).GetPrice(_upgradeCurrency);
        if (!TryPay(price, config.Name))
            return;
        _enhancements.PurchaseNextLevel(config.Id);
        _recommendedEnhancement.Value = _enhancements.GetRecommended(CurrentLevel);
        if (_canRequestNotifications.Value && _notifications.GetPermissionStatus() == SimplifiedPermissionStatus.NotAsked)
            AskForNotifications();
    }

    /// <summary>
    /// Asks whether the player wants notices, now that there is something to wait for. If he closes the question he is asked another time.
    /// </summary>
    void AskForNotifications()
    {
        var question = new CustomDialogState.DialogData(LocKeys.UI.WindowNotificationsPopupMessage.Localize(),
        [
            new(IsPrimary: false, LocKeys.Common.Later.Localize(), CloseOnClick: true, _notifications.PostponePrePermissionRequest),
            new(IsPrimary: false, LocKeys.Common.No.Localize(), CloseOnClick: true, _notifications.DenyPrePermissionRequest),
            new(IsPrimary: true, LocKeys.Common.Yes.Localize(), CloseOnClick: true, _notifications.RequestPermission),
        ], closeCallback: _notifications.PostponePrePermissionRequest);
        // The player has bought something, and was reaching for the next thing or for the cross.
        CoreHub.States.SwitchUnasked(() => OpenState<CustomDialogState>(question));
        _notifications.SetPrePermissionAsked();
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
        _player.EnhancementShopVisited.Value = true;
        _shownDelivery = null;
        CoreHub.TimeController.EachSecond(OpenWhatHasArrived).AddTo(OnDeactivateDisposables);
        FollowUpgradeCurrency();
        _ads.IsRewardedReadyProp.Subscribe(isReady => _isAdReady.Value = isReady).AddTo(OnDeactivateDisposables);
        _ads.IsFreeAdsProp.Subscribe(isFree => _isFreeAds.Value = isFree).AddTo(OnDeactivateDisposables);
        _recommendedEnhancement.Value = _enhancements.GetRecommended(CurrentLevel);
        ShowTabs();
        if (FindFirst() is not { } first)
        {
            Prod.LogError("[ENHANCEMENT SHOP] not found init selected enhancement", this);
            return;
        }
        _selectedEnhancement.Value = first;
        FollowSelection();
        FollowLessons();
        ScrollToAsync(first).Forget();
    }

    void FollowUpgradeCurrency()
    {
        _upgradeCurrency = EnhancementsContext.GetUpgradeCurrency(CurrentLevel);
        _useUpgradePoints.Value = _upgradeCurrency != CurrencyTypeEnum.Soft;
        _upgradeCurrencyIcon.Value = _currencies.GetIcon(_upgradeCurrency);
        _currencies.ObserveBalance(_upgradeCurrency)
            .Subscribe(balance => _upgradePoints.Value = balance)
            .AddTo(OnDeactivateDisposables);
        _upgradePoints.CombineLatest(_upgradePrice, static (balance, price) => balance >= price)
            .Subscribe(isEnough => _canUpgrade.Value = isEnough)
            .AddTo(OnDeactivateDisposables);
    }

    void FollowSelection()
    {
        _selectedEnhancement
            .Select(config => _enhancements.ObserveEnhancementState(config!.Id).Select(state => (config, state)))
            .Switch()
            .Subscribe(selected => ShowPanel(selected.config, selected.state))
            .AddTo(OnDeactivateDisposables);
        _selectedEnhancement.CombineLatest(_recommendedEnhancement)
            .Subscribe(marked => MarkTabs(marked.First, marked.Second))
            .AddTo(OnDeactivateDisposables);
    }

    /// <summary>A lesson may keep the player here, and lets no question come between.</summary>
    void FollowLessons()
    {
        if (!_session.IsInitialized)
            return;
        var features = _session.GameFeatures;
        if (NotificationsContext.IsPostponedForGood)
            features.Lock(_notifications, GameFeature.EnhancementsWindowRequestNotifications);
        var canClose = features.ObserveEnabled(GameFeature.EnhancementsWindowCloseButton);
        var canAsk = features.ObserveEnabled(GameFeature.EnhancementsWindowRequestNotifications);
        canClose.Subscribe(isEnabled => _canClose.Value = isEnabled).AddTo(OnDeactivateDisposables);
        canClose.CombineLatest(canAsk, static (close, ask) => close && ask)
            .Subscribe(isAllowed => _canRequestNotifications.Value = isAllowed)
            .AddTo(OnDeactivateDisposables);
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
        var wanted = string.IsNullOrEmpty(id)
            ? _recommendedEnhancement.Value ?? _enhancements.GetNextDelivery()
            : _enhancements.ActiveEnhancements.FirstOrDefault(config => config.Id == id);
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

    /// <summary>
    /// The level to show, how far the player is, and the level of the restaurant that opens what is locked. A thing itself comes within
    /// that level, its upgrades can be bought before it.
    /// </summary>
    (int Next, ProgressStageEnum Stage, int OpensWith) FindProgress(EnhancementConfig config, EnhancementUpgradeState state)
    {
        var current = CurrentLevel.Level;
        var first = config.FirstRestaurantLevel;
        if (first >= current)
            return (0, ProgressStageEnum.InitialLock, first);
        var next = state.Level + 1;
        if (next >= config.TotalEnhancementLevels)
            return (config.TotalEnhancementLevels - 1, ProgressStageEnum.Complete, 0);
        var opensWith = _enhancements.GetRestaurantLevelLock(config, next) + 1;
        var isLocked = opensWith > current && state.DeliveryState == DeliveryState.None;   // what is on its way was open when it was bought
        return (next, isLocked ? ProgressStageEnum.UpgradeLock : ProgressStageEnum.InProgress, opensWith);
    }

    /// <summary>Says when something locked opens. New things come in the middle of a level, upgrades can be bought before it.</summary>
    internal static string TellWhenItOpens(ProgressStageEnum stage, int opensWith)
    {
        var words = stage == ProgressStageEnum.InitialLock
            ? LocKeys.UI.WindowEnhancementShopComesIn
            : LocKeys.UI.WindowEnhancementShopOpensFrom;
        return words.Localize(opensWith);
    }

    void ShowPanel(EnhancementConfig config, EnhancementUpgradeState state)
    {
        GetState<EnhancementShopState>().Data?.EnhancementId = config.Id;
        var (next, stage, opensWith) = FindProgress(config, state);
        var level = config.GetLevel(next);
        _name.Value = level.LocalizedName;
        _description.Value = level.Description;
        _upgradePrice.Value = level.GetPrice(_upgradeCurrency).Amount;
        _isMaxLevel.Value = stage == ProgressStageEnum.Complete;
        _isAvailableForPurchase.Value = stage == ProgressStageEnum.InProgress && state.DeliveryState == DeliveryState.None;
        _selectedEnhancementLocked.Value = stage is ProgressStageEnum.InitialLock or ProgressStageEnum.UpgradeLock;
        _enhancementUnlockLevel.Value = TellWhenItOpens(stage, opensWith);
        ShowDiffs(stage == ProgressStageEnum.InitialLock ? [] : GetDiffs(config, state.Level, next));
        LoadIconAsync(level, icon =>
        {
            if (_selectedEnhancement.Value == config)   // the player may have gone on meanwhile
                _icon.Value = icon;
        }).Forget();
        if (_enhancements.TryUpdateLastShopLevel(config.Id) && stage == ProgressStageEnum.Complete)
            _completeEnhancementCommand.Invoke();
    }

    static IEnumerable<EnhancementParameterDiff> GetDiffs(EnhancementConfig config, int current, int next)
    {
        var last = config.TotalEnhancementLevels - 1;
        var (from, to) = (config.GetLevel(Math.Min(current, last)), config.GetLevel(next));
        return EnhancementEffectsCalculator.GetDiffs(from, to, config.GetLevel(0), config.GetLevel(last));
    }

    void ShowDiffs(IEnumerable<EnhancementParameterDiff> diffs)
    {
        var row = 0;
        foreach (var diff in diffs)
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
        var icon = await level.LoadIconAsync();
        if (!IsDestroyed)
            show(icon);
    }

    bool TryPay(CurrencyAmount price, string item)
    {
        var isPaid = _purchases.TryPay(price, GenericOperationSource.EnhancementShop, item);
        CoreHub.SoundController.PlayUISound(isPaid ? UISoundType.Pay : UISoundType.DefaultBtn);
        if (isPaid)
            GetState<EnhancementShopState>().Data?.HasPaid = true;
        return isPaid;
    }
}
