using System.Linq;
using System.Reactive.Disposables;
using Engine;
using Game.Background;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Progression;

/// <summary>
/// The upgrades of the restaurant that is open. This gives all equipment the level that the player has bought, before the room is
/// built and whenever that changes, and knows what is on its way to him.
/// </summary>
public sealed class EnhancementsContext : BaseDataContext
{
    [InjectMark] readonly CurrencyModel _currencies = null!;
    [InjectMark] readonly EquipmentData _record = null!;
    [InjectMark] readonly FormulasEvaluator _formulas = null!;
    [InjectMark] readonly RestaurantContext _restaurant = null!;

    const double UsualSpeedUp = 30;   // minutes

    readonly ReactiveList<EnhancementConfig> _activeEnhancements = [], _deliveredEnhancements = [];
    readonly EquipmentPatchApplier _patcher = new();
    readonly SerialDisposable _activeBindings = new();
    EnhancementsDB? _db;
    EquipmentDB? _equipment;

    /// <summary>What upgrades are paid with: coins, or points that belong to the restaurant, one for each level that is won.</summary>
    public static CurrencyTypeEnum GetUpgradeCurrency(LevelId level)
    {
        var isPaidInPoints = AppServicesHost.RemoteValues.EnhancementCurrency.Value == EnhancementCurrency.UpgradePoints;
        return isPaidInPoints ? CurrencyTypeHelpers.UpgradePointOf(level.Restaurant) : CurrencyTypeEnum.Soft;
    }

    /// <summary>All upgrades of the restaurant, in the order of its table.</summary>
    public ReactiveList<EnhancementConfig> ActiveEnhancements => _activeEnhancements;

    /// <summary>The upgrades that are on their way, or stand before the door.</summary>
    public ReactiveList<EnhancementConfig> DeliveredEnhancements => _deliveredEnhancements;

    /// <summary>True while no lesson holds deliveries back.</summary>
    static bool AreDeliveriesAllowed =>
        GameSessionContext.Running?.GameFeatures.IsEnabled(GameFeature.EnhancementDeliveries) ?? true;

    /// <summary>True while a delivery stands before the door.</summary>
    public bool HasAnyDelivered => AreDeliveriesAllowed && _deliveredEnhancements.Any(config => IsEnhancementDelivered(config.Id));

    public bool HasAnyDelivering => AreDeliveriesAllowed && _deliveredEnhancements.Count > 0;

    public EnhancementUpgradeState GetEnhancementState(string id) => ObserveEnhancementState(id).Value;

    public IReadOnlyReactiveValue<EnhancementUpgradeState> ObserveEnhancementState(string id) => _record.ObserveEnhancementState(id);

    /// <summary>Seconds until an upgrade arrives; 0 when it is not on its way.</summary>
    public double GetRemainingDeliveryTime(string id)
    {
        var state = GetEnhancementState(id);
        return state.DeliveryState == DeliveryState.InProgress ? Math.Max(0, (state.DeliveryEnd - CoreHub.Time.Now).TotalSeconds) : 0;
    }

    public bool IsEnhancementDelivered(string id) =>
        GetEnhancementState(id).DeliveryState == DeliveryState.InProgress && GetRemainingDeliveryTime(id) <= 0;

    /// <summary>The upgrade that arrives first. When several arrive together, it is the one that was bought last.</summary>
    public EnhancementConfig? GetNextDelivery()
    {
        EnhancementConfig? next = null;
        foreach (var config in _deliveredEnhancements)
            if (next == null || GetEnhancementState(config.Id).DeliveryEnd <= GetEnhancementState(next.Id).DeliveryEnd)
                next = config;
        return next;
    }

    /// <summary>The level of the restaurant that the player has to win before a level of an upgrade is sold.</summary>
    public int GetRestaurantLevelLock(EnhancementConfig config, int levelIndex) => config.GetRestaurantLevelLock(levelIndex, _equipment);

    /// <summary>True when an upgrade has a next level, the player has come far enough for it, and nothing is on its way.</summary>
    public bool IsNextLevelForSale(LevelId current, EnhancementConfig config)
    {
        var state = GetEnhancementState(config.Id);
        var next = state.Level + 1;
        return state.DeliveryState == DeliveryState.None && next < config.TotalEnhancementLevels
            && GetRestaurantLevelLock(config, next) < current.Level;
    }

    /// <summary>False when the player has all upgrades that are open to him, or has ordered them.</summary>
    public bool IsAnyForSale(LevelId current) => _activeEnhancements.Any(config => IsNextLevelForSale(current, config));

    /// <summary>The next level of an upgrade. Ask only for upgrades that have one.</summary>
    public EnhancementLevelData GetNextLevel(EnhancementConfig config) => config.GetLevel(GetEnhancementState(config.Id).Level + 1);

    public bool CanPurchase(LevelId current, EnhancementConfig? config) =>
        config != null && IsNextLevelForSale(current, config)
        && _currencies.Has(GetNextLevel(config).GetPrice(GetUpgradeCurrency(current)));

    /// <summary>How many levels the player has bought in this restaurant, with those that are on their way.</summary>
    public int CountUpgrades() => _activeEnhancements.Sum(CountLevels);

    int CountLevels(EnhancementConfig config)
    {
        var state = GetEnhancementState(config.Id);
        return state.DeliveryState == DeliveryState.None ? state.Level : state.Level + 1;
    }

    public bool CanPurchaseAny(LevelId current) => _activeEnhancements.Any(config => CanPurchase(current, config));

    /// <summary>The upgrade for sale that the player should have had first. None when he is not behind.</summary>
    public EnhancementConfig? GetRecommended(LevelId current) => _activeEnhancements
        .Where(config => IsNextLevelForSale(current, config) && GetNextLevel(config).RecommendedRestaurantLevel <= current.Level)
        .MinBy(config => GetNextLevel(config).RecommendedRestaurantLevel);

    /// <summary>Sends the next level on its way, which is paid already. When it is on its way, it sets off anew.</summary>
    /// <param name="skipDelivery">The player has it at once.</param>
    public void PurchaseNextLevel(string id, bool skipDelivery = false)
    {
        if (FindWithNextLevel(id) is not { } config)
            return;
        var state = GetEnhancementState(id);
        _record.SetEnhancementState(id, skipDelivery ? state.Complete() : state.StartDelivery(GetNextLevel(config).DeliveryTime));
    }

    public void SpeedUpDelivery(string id)
    {
        var minutes = _formulas.EvaluateOrDefault(FormulaId.TimeOfSpeedUpDelivery, UsualSpeedUp);
        if (GetEnhancementState(id) is { DeliveryState: DeliveryState.InProgress } state)
            _record.SetEnhancementState(id, state.SpeedUp(TimeSpan.FromMinutes(minutes)));
    }

    /// <summary>Lets a delivery arrive at once. The player still has to open the box.</summary>
    public void SkipDelivery(string id)
    {
        if (GetEnhancementState(id) is { DeliveryState: DeliveryState.InProgress } state)
            _record.SetEnhancementState(id, state.Skip(CoreHub.Time.Now));
    }

    /// <summary>Gives the player the next level, if it has arrived.</summary>
    /// <param name="forceReceive">He gets it even when nothing has arrived, or was bought.</param>
    public void ReceiveDeliveryIfReady(string id, bool forceReceive = false)
    {
        if ((forceReceive || IsEnhancementDelivered(id)) && FindWithNextLevel(id) != null)
            _record.SetEnhancementState(id, GetEnhancementState(id).Complete());
    }

    /// <summary>Notes that the shop shows the player's level. Answers true when he sees it there for the first time.</summary>
    public bool TryUpdateLastShopLevel(string id)
    {
        var state = GetEnhancementState(id);
        if (state.Level == state.SeenLevel)
            return false;
        _record.SetEnhancementState(id, state.WithLevel(state.Level));
        return true;
    }

    public void ResetLevel(string id) => _record.SetEnhancementState(id, EnhancementUpgradeState.Default);

    protected override void OnWake()
    {
        base.OnWake();
        OnDestroyDisposables.Add(_activeBindings);
        _restaurant.ObserveLoading(RestaurantContext.LoadingStateEnum.BeforeLoad, notifyLoaded: true)
            .Subscribe(RefreshActiveEnhancements).AddTo(OnDestroyDisposables);
        CoreHub.TimeController.EachSecond(MendDeliveries).AddTo(OnDestroyDisposables);
    }

    void RefreshActiveEnhancements(RestaurantContext restaurant)
    {
        _db = restaurant.Config?.EnhancementsDB;
        _equipment = restaurant.Config?.EquipmentDB;
        PatchEnhancements(restaurant);
        var bindings = new CompositeDisposable();
        _activeBindings.Disposable = bindings;
        _activeEnhancements.Clear();
        _deliveredEnhancements.Clear();
        foreach (var config in _db ?? [])
        {
            MendDelivery(config);
            _activeEnhancements.Add(config);
            bindings.Add(BindActiveEnhancement(config));
        }
    }

    /// <summary>Looks after all deliveries every second, for the player's clock may be set back at any time.</summary>
    void MendDeliveries()
    {
        for (var i = _deliveredEnhancements.Count - 1; i >= 0; i--)
            MendDelivery(_deliveredEnhancements[i]);
    }

    void MendDelivery(EnhancementConfig config)
    {
        var state = GetEnhancementState(config.Id);
        if (state.DeliveryState != DeliveryState.InProgress)
            return;
        // There were more levels when it was bought. Nobody could take it out of its box, which would come again and again.
        if (state.Level + 1 >= config.TotalEnhancementLevels)
            _record.SetEnhancementState(config.Id, EnhancementUpgradeState.Default.WithLevel(config.TotalEnhancementLevels - 1));
        // Nobody can have bought it later than now: the clock was wrong, and the player would wait for years.
        else if (state.Start > CoreHub.Time.Now)
            _record.SetEnhancementState(config.Id, state.StartAgain(CoreHub.Time.Now));
    }

    /// <summary>Takes over the numbers that the server may have for this restaurant.</summary>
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
