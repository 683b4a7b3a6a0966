using System.Reactive.Disposables;
using Engine;
using Game.Config;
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
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly BoostsModel _boostsModel = null!;
    [InjectMark] readonly ProgressModel _progress = null!;

    readonly List<BoostHandler> _activeBoosts = [];
    readonly CompositeDisposable _activationTimerDisposables = [];
    readonly CompositeDisposable _disposables = [];
    readonly BoostHandlerFactory _boostFactory = new();
    IBoostEffectsPlayer? _effectsPlayer;

    /// <summary>Raised for every use of a boost, when its effect begins.</summary>
    public event Action<BoostUseRequest>? BoostUsed;

    /// <summary>Uses a boost. False, and nothing is taken, when the player does not have it or it cannot work now.</summary>
    public bool UseBoost(BoostUseRequest request)
    {
        var state = _boostsModel.GetState(request.BoostType);
        if (!request.IsFree && (!state.CanUse || state.IsInCooldown))
            return false;
        if (MakeHandler(request.BoostType) is not { } handler || !handler.CanActivate())
            return false;
        if (!request.IsFree)
            _boostsModel.AddCount(request.BoostType, -1, GenericOperationSource.Unknown);
        if (_effectsPlayer is { } player)
            ActivateAfter(player.PlayAsync(request, GetOnDeactivateCancellationToken()), handler, request.IsFree).Forget();
        else
            ActivateBoost(handler);
        BoostUsed?.Invoke(request);
        return true;
    }

    /// <summary>True when the boost would change something right now. <see cref="UseBoost"/> also works without that.</summary>
    public bool HasWork(BoostTypeEnum type) =>
        GetContext<GameSessionContext>().Session is { } session && MakeHandler(type)?.HasWork(session) == true;

    public void UseBoosts(IEnumerable<BoostUseRequest>? requests)
    {
        foreach (var request in requests ?? [])
            UseBoost(request);
    }

    /// <summary>Ends all boosts that still work. The player does not get them back.</summary>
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

    /// <summary>The level that brings a boost.</summary>
    public LevelId GetBoostLockInfo(BoostTypeEnum type) => _databases.CalendarEventsConfig.GetUnlockLevel(type.ToString());

    /// <summary>True when a boost can be used in a level.</summary>
    public bool IsOpenIn(LevelId level, BoostTypeEnum type) => _databases.CalendarEventsConfig.IsUnlocked(type.ToString(), level);

    /// <inheritdoc cref="BoostsModel.AcquireForcedUnlock"/>
    public IDisposable ForceUnlocked(BoostTypeEnum type) => _boostsModel.AcquireForcedUnlock(type);

    /// <summary>Sets who shows how boosts are used, until the result is disposed.</summary>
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
        _disposables.Add(_activationTimerDisposables);
        foreach (var config in _databases.BoostDB)
            FollowLock(config.BoostType);
    }

    protected override void OnDestroy()
    {
        _disposables.Dispose();
        base.OnDestroy();
    }

    /// <summary>Unlocks a boost as soon as the player has won the level before the one that brings it.</summary>
    void FollowLock(BoostTypeEnum type)
    {
        var restaurant = GetBoostLockInfo(type).Restaurant;
        if (restaurant < 1)
            _boostsModel.SetUnlocked(type, true);
        else
            _disposables.Add(_progress.ObserveRestaurantProgress(restaurant)
                .Subscribe(won => _boostsModel.SetUnlocked(type, won.IsValid && IsOpenIn(new(restaurant, won.Level + 1), type))));
    }

    BoostHandler? MakeHandler(BoostTypeEnum type) =>
        _databases.BoostDB.TryGet(type, out var config) ? _boostFactory.Create(config) : null;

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
            return;   // the boost was used in a level that is over
        if (handler.CanActivate())
            ActivateBoost(handler);
        else if (!isFree)
            IncreaseBoostCount(handler.Config.BoostType, 1);   // the waiter has taken something into his last free hand meanwhile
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
        if (config.ActivationType != BoostActivationType.Timed)
            return;
        var time = TimeSpan.FromSeconds(config.ActivePeriod);
        var end = Observable.Timer(time, GetContext<GameSessionContext>().FixedScheduler);
        _activationTimerDisposables.Add(end.Subscribe(_ => DeactivateBoost(handler)));
    }

    void DeactivateBoost(BoostHandler handler)
    {
        handler.Deactivate();
        _activeBoosts.Remove(handler);
        _boostsModel.SetActive(handler.Config.BoostType, false);
    }
}
