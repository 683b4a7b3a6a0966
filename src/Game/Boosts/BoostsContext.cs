using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using SVCore;
using Varnholt.Tools;
using Observable = System.Reactive.Linq.Observable;

namespace Game.Boosts;

/// <summary>
/// The one way to use a boost: it takes the boost from the player, lets it be shown, and lets it work until its time or the level is
/// over. It also knows from which level on each boost can be had.
/// </summary>
public sealed class BoostsContext : BaseDataContext
{
    readonly List<BoostHandler> _activeBoosts = [];
    readonly CompositeDisposable _activationTimerDisposables = [], _disposables = [];
    readonly BoostHandlerFactory _boostFactory = new();
    BoostDB _database = null!;
    BoostsModel _boostsModel = null!;
    CalendarEventsConfig _calendar = null!;
    IBoostEffectsPlayer? _effectsPlayer;

    /// <summary>Every use, before its effect is over.</summary>
    public event Action<BoostUseRequest>? BoostUsed;

    /// <summary>False when the player does not have the boost, or it cannot work now. Then nothing is taken.</summary>
    public bool UseBoost(BoostUseRequest request)
    {
        var state = _boostsModel.GetState(request.BoostType);
        if (request.BoostType == BoostTypeEnum.Unknown || (!request.IsFree && (!state.CanUse || state.IsInCooldown))
            || !_database.TryGet(request.BoostType, out var config) || _boostFactory.Create(config) is not { } handler || !handler.CanActivate())
            return false;
        if (!request.IsFree)
            _boostsModel.AddCount(config.BoostType, -1, GenericOperationSource.Unknown);
        if (_effectsPlayer is { } player)
            ActivateAfter(player.PlayAsync(request, GetOnDeactivateCancellationToken()), handler, request.IsFree).Forget();
        else
            ActivateBoost(handler);
        BoostUsed?.Invoke(request);
        return true;
    }

    /// <summary>The boost would change something right now. <see cref="UseBoost"/> does not ask: a present may come early.</summary>
    public bool HasWork(BoostTypeEnum type) => GetContext<GameSessionContext>().Session is { } session
        && _database.TryGet(type, out var config) && _boostFactory.Create(config) is { } handler && handler.HasWork(session);

    public void UseBoosts(IEnumerable<BoostUseRequest>? requests)
    {
        foreach (var request in requests ?? [])
            UseBoost(request);
    }

    /// <summary>No boost works any more. What was used stays used.</summary>
    public void Reset()
    {
        _activationTimerDisposables.Clear();
        foreach (var handler in _activeBoosts)
        {
            handler.Deactivate();
            _boostsModel.SetActive(handler.Config.BoostType, false);
        }
        _activeBoosts.Clear();
    }

    /// <summary>The level from which on the player can have it.</summary>
    public LevelId GetBoostLockInfo(BoostTypeEnum type) => _calendar.GetUnlockLevel(type.ToString());

    /// <summary>Whether players of this level have the boost.</summary>
    public bool IsOpenIn(LevelId level, BoostTypeEnum type) => _calendar.IsUnlocked(type.ToString(), level);

    /// <inheritdoc cref="BoostsModel.AcquireForcedUnlock"/>
    public IDisposable ForceUnlocked(BoostTypeEnum type) => _boostsModel.AcquireForcedUnlock(type);

    /// <summary>Takes the place of the former one, until the result is disposed.</summary>
    public IDisposable RegisterEffectsPlayer(IBoostEffectsPlayer player)
    {
        _effectsPlayer = player;
        return Disposable.Create(() =>
        {
            if (_effectsPlayer == player)
                _effectsPlayer = null;
        });
    }

    public void IncreaseBoostCount(BoostTypeEnum type, int amount) => _boostsModel.AddCount(type, amount, GenericOperationSource.Unknown);

    public void SetBoostCount(BoostTypeEnum type, int count) => IncreaseBoostCount(type, count - _boostsModel.BoostCounts.GetCount(type));

    protected override void OnWake()
    {
        base.OnWake();
        var databases = GetContext<DatabasesContext>();
        (_database, _calendar, _boostsModel) = (databases.BoostDB, databases.CalendarEventsConfig, CoreHub.Models.Get<BoostsModel>());
        _disposables.Add(_activationTimerDisposables);
        foreach (var config in _database)
            FollowLock(config.BoostType);
    }

    protected override void OnDestroy()
    {
        _disposables.Dispose();
        base.OnDestroy();
    }

    /// <summary>It opens as soon as the level before is won.</summary>
    void FollowLock(BoostTypeEnum type)
    {
        var restaurant = GetBoostLockInfo(type).Restaurant;
        if (restaurant < 1)
            _boostsModel.SetUnlocked(type, true);
        else
            _disposables.Add(CoreHub.Models.Get<ProgressModel>().ObserveRestaurantProgress(restaurant)
                .Subscribe(won => _boostsModel.SetUnlocked(type, won.IsValid && IsOpenIn(new(restaurant, won.Level + 1), type))));
    }

    async Task ActivateAfter(Task effect, BoostHandler handler, bool isFree)
    {
        var session = GetContext<GameSessionContext>();
        var level = session.CurrentSessionId;
        try
        {
            await effect;
        }
        catch (OperationCanceledException) { }
        catch (Exception error)
        {
            Prod.LogException(error);   // the player has paid for what the boost does, not for how it looks
        }
        if (level != session.CurrentSessionId)
            return;   // the next one has nothing to do with it
        if (handler.CanActivate())
            ActivateBoost(handler);
        else if (!isFree)
            IncreaseBoostCount(handler.Config.BoostType, 1);   // the waiter was just taking something into his last free hand
    }

    void ActivateBoost(BoostHandler handler)
    {
        handler.Activate();
        var config = handler.Config;
        if (config.ActivationType == BoostActivationType.OneShot)
        {
            handler.Deactivate();
            if (config is OneShotBoostConfig shot)
                _boostsModel.SetCooldown(config.BoostType, shot.ReuseDelay, GenericOperationSource.Unknown);
            return;
        }
        _activeBoosts.Add(handler);
        _boostsModel.SetActive(config.BoostType, true);
        if (config.ActivationType == BoostActivationType.Timed)
            _activationTimerDisposables.Add(Observable.Timer(TimeSpan.FromSeconds(config.ActivePeriod), GetContext<GameSessionContext>().FixedScheduler)
                .Subscribe(_ => DeactivateBoost(handler)));
    }

    void DeactivateBoost(BoostHandler handler)
    {
        handler.Deactivate();
        _activeBoosts.Remove(handler);
        _boostsModel.SetActive(handler.Config.BoostType, false);
    }
}
