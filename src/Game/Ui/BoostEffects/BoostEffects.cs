using System.Linq;
using System.Threading;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.World;
using SVCore;

namespace Game.Ui;

/// <summary>What is seen of a boost when its icon has come to the middle. It changes nothing in the level.</summary>
[Authored]
public abstract class BoostEffect
{
    [Authored] protected float ExplosionDelay = 0.5f;   // seconds
    [Authored] protected EventReference LandSound;

    protected static GameSessionContext Session => CoreHub.ContextManager.Get<GameSessionContext>();

    protected static FloatingHintManager Screen => CoreHub.FloatingHintManager;

    public abstract Task PlayAsync(UIBoostEffects overlay, CancellationToken token);
}

/// <summary>The icon bursts, and a piece of it flies to each place that the boost will help.</summary>
public abstract class FlyingBoostEffect(UIBoostEffects.ExplosionType explosion, CurrencyTypeEnum particle) : BoostEffect
{
    const float SpriteScale = 2.5f, LaunchDelay = 0.2f, IconDelay = 0.05f;

    public override async Task PlayAsync(UIBoostEffects overlay, CancellationToken token)
    {
        await Wait.UnscaledSeconds(ExplosionDelay, token);
        var sprite = await LoadSpriteAsync();
        overlay.HideUnderlay();
        var from = overlay.CentralPosition;
        var flights = Task.WhenAll(FindTargets().Select(target => FlyAsync(from, target, sprite)).ToArray());
        overlay.PlayExplosion(explosion);
        await Wait.UnscaledSeconds(IconDelay, token);
        overlay.HideIcon();
        await flights.WaitAsync(token);
    }

    protected abstract Task<Sprite?> LoadSpriteAsync();

    /// <summary>Where the pieces land on the screen.</summary>
    protected abstract IReadOnlyList<Vector3> FindTargets();

    protected virtual void Land(Vector3 target) => CoreHub.SoundController.Play2DSound(LandSound);

    protected static Task<Sprite?> LoadItemAsync(ItemCode code)
    {
        var items = CoreHub.ContextManager.Get<RestaurantContext>().Config?.ItemsDB;
        return items?.Get(code)?.LoadView(ItemViewKind.StandingIdle) ?? Task.FromResult<Sprite?>(null);
    }

    async Task FlyAsync(Vector3 from, Vector3 to, Sprite? sprite)
    {
        var bursts = CoreHub.ContextManager.Get<BurstParticlesController>();
        var flight = bursts.CreateOperationFromScreenPosition(new ParticleLaunchData(particle, 0, 1), from, LaunchDelay);
        flight.Flags |= ParticleLaunchOperationFlags.Highlight;
        flight.SpriteOptions = new(sprite, SpriteScale);
        flight.CustomScreenCoords = new(from, to);
        await bursts.LaunchOperationBurstAsync(flight);
        Land(to);
    }
}

/// <summary>Patience flies to every guest who is losing his own.</summary>
[Authored]
public sealed class PatienceRefillEffect() : FlyingBoostEffect(UIBoostEffects.ExplosionType.Wow, CurrencyTypeEnum.Patience)
{
    protected override Task<Sprite?> LoadSpriteAsync()
    {
        var boosts = CoreHub.ContextManager.Get<DatabasesContext>().BoostDB;
        return Task.FromResult(boosts.TryGet(BoostTypeEnum.RefillPatience, out var boost) ? boost.Icon : null);
    }

    protected override IReadOnlyList<Vector3> FindTargets()
    {
        var clients = new List<Client>();
        Session.Clients?.CopyClientsTo(clients);
        return [.. clients.Where(IsLosingPatience).Select(static client => Screen.TransformToScreen(WishOf(client)))];
    }

    static bool IsLosingPatience(Client client) =>
        client.CurrentWish is { OwnsTimer: true, PatienceTimer: { IsRunning: true, Phase: >= PatiencePhase.Green } };

    static Transform WishOf(Client client) => client.View.WishView?.BubbleTransform.Value ?? client.View.Transform;

    protected override void Land(Vector3 target)
    {
        base.Land(target);
        CoreHub.ContextManager.Get<WorldParticlesController>().PlayAsync(WorldParticleTypeEnum.Wow, Screen.ScreenToWorld(target)).Forget();
    }
}

/// <summary>Soap flies to all that is dirty.</summary>
[Authored]
public sealed class InstantCleanupEffect() : FlyingBoostEffect(UIBoostEffects.ExplosionType.Bubbles, CurrencyTypeEnum.Cleaner)
{
    protected override Task<Sprite?> LoadSpriteAsync() => LoadItemAsync(ItemCode.Cleaner);

    protected override IReadOnlyList<Vector3> FindTargets()
    {
        var tables = new List<TableViewPlacement>();
        if (Session.Tables is { IsActive: true } station)
            station.GetTablesByCleanState(tables, CleanState.Dirty, CleanState.Stained);
        var places = tables.ConvertAll(PlaceOf);
        if (Session.Toilet is { IsActive: true, Placement: { } toilet } state && (state.IsDirty || state.IsCleaning))
            places.Add(PlaceOf(toilet));
        return places;

        static Vector3 PlaceOf(BaseViewPlacement placement) => Screen.TransformToScreen(placement.AnchorEffects ?? placement.Transform);
    }
}

/// <summary>A dish that pleases everybody flies into the hands of the waiter.</summary>
[Authored]
public sealed class UniversalDishEffect() : FlyingBoostEffect(UIBoostEffects.ExplosionType.Food, CurrencyTypeEnum.SuperEquipment)
{
    static readonly Vector3 _hands = new(0, 1, 0);

    protected override Task<Sprite?> LoadSpriteAsync() => LoadItemAsync(ItemCode.Universal);

    protected override IReadOnlyList<Vector3> FindTargets() =>
        Session.AgentManager.GetAgentView(AgentType.Waiter) is { } waiter
            ? [Screen.WorldToScreen(waiter.Transform.Position + _hands)]
            : [];
}

/// <summary>The icon shivers until it bursts into frost, which lies down on all guests.</summary>
[Authored]
public sealed class ClientsFreezeEffect : BoostEffect
{
    const float ChargeSeconds = 0.2f, LastSeconds = 0.2f;
    static readonly Vector3 _middle = new(0, 0.4f, 0);

    [Authored] float _shakeDuration = 0.5f;   // seconds

    public override async Task PlayAsync(UIBoostEffects overlay, CancellationToken token)
    {
        overlay.PlayExplosion(UIBoostEffects.ExplosionType.Charge);
        await Wait.UnscaledSeconds(ChargeSeconds, token);
        await overlay.ShakeIconAsync(_shakeDuration, token);
        overlay.HideIcon();
        overlay.PlayExplosion(UIBoostEffects.ExplosionType.Frost);
        await Wait.UnscaledSeconds(ExplosionDelay, token);
        overlay.HideUnderlay();
        var particles = CoreHub.ContextManager.Get<WorldParticlesController>();
        var clients = new List<Client>();
        Session.Clients?.CopyClientsTo(clients);
        foreach (var client in clients)
        {
            CoreHub.SoundController.Play2DSound(LandSound);
            particles.PlayAsync(WorldParticleTypeEnum.Frost, client.View.Transform.Position + _middle).Forget();
        }
        await Wait.UnscaledSeconds(LastSeconds, token);
    }
}
