using System.Linq;
using System.Reactive.Disposables;
using Engine;
using Game.Background;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Startup;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Progression;

/// <summary>
/// The upgrades of the restaurant that is open. It gives all equipment the level that the player has bought, before the room is
/// built and whenever that changes, and knows what is on its way to him.
/// </summary>
public sealed class EnhancementsContext : BaseDataContext
{
    const double UsualSpeedUp = 30;   // minutes

    readonly ReactiveList<EnhancementConfig> _activeEnhancements = [], _deliveredEnhancements = [];
    readonly EquipmentPatchApplier _patcher = new();
    readonly SerialDisposable _activeBindings = new();
    EquipmentData _storage = null!;
    EnhancementsDB? _db;
    EquipmentDB? _equipment;

    /// <summary>What upgrades are paid with: coins, or points that belong to the restaurant, one for each level that is won.</summary>
    public static CurrencyTypeEnum GetUpgradeCurrency(LevelId level) => AppServicesHost.RemoteValues.EnhancementCurrency.Value == EnhancementCurrency.UpgradePoints
        ? CurrencyTypeHelpers.UpgradePointOf(level.Restaurant) : CurrencyTypeEnum.Soft;

    /// <summary>All of them, in the order of the table.</summary>
    public ReactiveList<EnhancementConfig> ActiveEnhancements => _activeEnhancements;

    /// <summary>Those that are on their way, or stand before the door.</summary>
    public ReactiveList<EnhancementConfig> DeliveredEnhancements => _deliveredEnhancements;

    /// <summary>No lesson holds them back.</summary>
    static bool AreDeliveriesAllowed => StartState.Running?.GameFeatures.IsEnabled(GameFeature.EnhancementDeliveries) ?? true;

    /// <summary>Something stands before the door.</summary>
    public bool HasAnyDelivered => AreDeliveriesAllowed && _deliveredEnhancements.Any(config => IsEnhancementDelivered(config.Id));

    public bool HasAnyDelivering => AreDeliveriesAllowed && _deliveredEnhancements.Count > 0;

    public EnhancementUpgradeState GetEnhancementState(string id) => ObserveEnhancementState(id).Value;

    public IReadOnlyReactiveValue<EnhancementUpgradeState> ObserveEnhancementState(string id) => _storage.ObserveEnhancementState(id);

    /// <summary>In seconds; 0 when nothing is on its way.</summary>
    public double GetRemainingDeliveryTime(string id) => GetEnhancementState(id) is { DeliveryState: DeliveryState.InProgress } state
        ? Math.Max(0, (state.DeliveryEnd - CoreHub.Time.Now).TotalSeconds) : 0;

    public bool IsEnhancementDelivered(string id) => GetEnhancementState(id).DeliveryState == DeliveryState.InProgress && GetRemainingDeliveryTime(id) <= 0;

    /// <summary>What arrives first; of several the one that was bought last.</summary>
    public EnhancementConfig? GetNextDelivery()
    {
        EnhancementConfig? next = null;
        foreach (var config in _deliveredEnhancements)
            if (next == null || GetEnhancementState(config.Id).DeliveryEnd <= GetEnhancementState(next.Id).DeliveryEnd)
                next = config;
        return next;
    }

    /// <summary>The level of the restaurant that the player has to win before this one is sold.</summary>
    public int GetRestaurantLevelLock(EnhancementConfig config, int levelIndex) => config.GetRestaurantLevelLock(levelIndex, _equipment);

    /// <summary>There is a next level, the player has come far enough for it, and nothing is on its way.</summary>
    public bool IsNextLevelForSale(LevelId current, EnhancementConfig config)
    {
        var state = GetEnhancementState(config.Id);
        return state.DeliveryState == DeliveryState.None && state.Level + 1 < config.TotalEnhancementLevels && GetRestaurantLevelLock(config, state.Level + 1) < current.Level;
    }

    /// <summary>Only for upgrades that have one.</summary>
    public EnhancementLevelData GetNextLevel(EnhancementConfig config) => config.GetLevel(GetEnhancementState(config.Id).Level + 1);

    public bool CanPurchase(LevelId current, EnhancementConfig? config) => config != null && IsNextLevelForSale(current, config)
        && CoreHub.Models.Get<CurrencyModel>().Has(GetNextLevel(config).GetPrice(GetUpgradeCurrency(current)));

    /// <summary>Bought in this restaurant, those on their way included.</summary>
    public int CountUpgrades() => _activeEnhancements.Sum(config => GetEnhancementState(config.Id) is var state && state.DeliveryState == DeliveryState.None ? state.Level : state.Level + 1);

    public bool CanPurchaseAny(LevelId current) => _activeEnhancements.Any(config => CanPurchase(current, config));

    /// <summary>Of all that is for sale, what the player should have had first.</summary>
    public EnhancementConfig? GetRecommended(LevelId current) => _activeEnhancements
        .Where(config => IsNextLevelForSale(current, config) && GetNextLevel(config).RecommendedRestaurantLevel <= current.Level)
        .MinBy(config => GetNextLevel(config).RecommendedRestaurantLevel);

    /// <summary>Sends the next level on its way; it is paid already. Bought again meanwhile, its way begins anew.</summary>
    /// <param name="skipDelivery">The player has it at once.</param>
    public void PurchaseNextLevel(string id, bool skipDelivery = false)
    {
        if (FindWithNextLevel(id) is not { } config)
            return;
        var state = GetEnhancementState(id);
        _storage.SetEnhancementState(id, skipDelivery ? state.Complete() : state.StartDelivery(GetNextLevel(config).DeliveryTime));
    }

    public void SpeedUpDelivery(string id)
    {
        var minutes = GetContext<DatabasesContext>().FormulasEvaluator.EvaluateOrDefault(FormulaId.TimeOfSpeedUpDelivery, UsualSpeedUp);
        if (GetEnhancementState(id) is { DeliveryState: DeliveryState.InProgress } state)
            _storage.SetEnhancementState(id, state.SpeedUp(TimeSpan.FromMinutes(minutes)));
    }

    /// <summary>It arrives at once. The player still has to open the box.</summary>
    public void SkipDelivery(string id)
    {
        if (GetEnhancementState(id) is { DeliveryState: DeliveryState.InProgress } state)
            _storage.SetEnhancementState(id, state.Skip(CoreHub.Time.Now));
    }

    /// <summary>The player takes what has arrived, and has the next level.</summary>
    /// <param name="forceReceive">Also when nothing has arrived, or was even bought.</param>
    public void ReceiveDeliveryIfReady(string id, bool forceReceive = false)
    {
        if ((forceReceive || IsEnhancementDelivered(id)) && FindWithNextLevel(id) != null)
            _storage.SetEnhancementState(id, GetEnhancementState(id).Complete());
    }

    /// <summary>True once for each level that the shop shows.</summary>
    public bool TryUpdateLastShopLevel(string id)
    {
        var state = GetEnhancementState(id);
        if (state.Level == state.SeenLevel)
            return false;
        _storage.SetEnhancementState(id, state.WithLevel(state.Level));
        return true;
    }

    public void ResetLevel(string id) => _storage.SetEnhancementState(id, EnhancementUpgradeState.Default);

    protected override void OnWake()
    {
        base.OnWake();
        _storage = GetContext<StorageContext>().Get<EquipmentData>();
        OnDestroyDisposables.Add(_activeBindings);
        GetContext<RestaurantContext>().ObserveLoading(RestaurantContext.LoadingStateEnum.BeforeLoad, notifyLoaded: true).Subscribe(RefreshActiveEnhancements).AddTo(OnDestroyDisposables);
        var clock = CoreHub.TimeController;   // which may go first when the game ends
        clock.OnPerSecondUpdateEvent += MendDeliveries;
        OnDestroyDisposables.Add(Disposable.Create(() => clock.OnPerSecondUpdateEvent -= MendDeliveries));
    }

    void RefreshActiveEnhancements(RestaurantContext restaurant)
    {
        (_db, _equipment) = (restaurant.Config?.EnhancementsDB, restaurant.Config?.EquipmentDB);
        PatchEnhancements(restaurant);
        var bindings = new CompositeDisposable();
        _activeBindings.Disposable = bindings;
        _activeEnhancements.Clear();
        _deliveredEnhancements.Clear();
        foreach (var config in _db ?? [])
        {
            if (GetEnhancementState(config.Id) is { DeliveryState: DeliveryState.InProgress } state)
                _storage.SetEnhancementState(config.Id, MendDelivery(config, state));
            _activeEnhancements.Add(config);
            bindings.Add(BindActiveEnhancement(config));
        }
    }

    /// <summary>The player's clock may be set back at any time.</summary>
    void MendDeliveries()
    {
        for (var i = _deliveredEnhancements.Count - 1; i >= 0; i--)
            if (_deliveredEnhancements[i] is var config && GetEnhancementState(config.Id) is { DeliveryState: DeliveryState.InProgress } state)
                _storage.SetEnhancementState(config.Id, MendDelivery(config, state));
    }

    static EnhancementUpgradeState MendDelivery(EnhancementConfig config, EnhancementUpgradeState state)
    {
        // There were more levels when it was bought. Nobody could take it out of its box, which would come again and again.
        if (state.Level + 1 >= config.TotalEnhancementLevels)
            return EnhancementUpgradeState.Default.WithLevel(config.TotalEnhancementLevels - 1);
        // Nobody can have bought it later than now: the clock was wrong, and the player would wait for years.
        return state.Start > CoreHub.Time.Now ? state.StartAgain(CoreHub.Time.Now) : state;
    }

    /// <summary>The server may have other numbers for this restaurant.</summary>
    void PatchEnhancements(RestaurantContext restaurant)
    {
        var patches = AppServicesHost.GameConfig.Value?.EquipmentPatchPacket?.restaurants;
        if (restaurant.Config is { } config && patches?.ElementAtOrDefault(restaurant.Number - 1) is { } patch)
            _patcher.Apply(config, patch);
    }

    IDisposable BindActiveEnhancement(EnhancementConfig config) => ObserveEnhancementState(config.Id).Subscribe(state =>
    {
        var level = config.GetLevel(state.Level).LevelIndex;
        foreach (var target in config.Targets)
            target?.SetActiveLevel(level);
        if (state.DeliveryState == DeliveryState.None)
            _deliveredEnhancements.Remove(config);
        else if (!_deliveredEnhancements.Contains(config))
            _deliveredEnhancements.Add(config);
    });

    EnhancementConfig? FindWithNextLevel(string id) =>
        _db != null && _db.TryGet(id, out var config) && GetEnhancementState(id).Level < config.TotalEnhancementLevels - 1 ? config : null;
}
