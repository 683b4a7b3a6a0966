using System.Reactive.Concurrency;
using Engine;
using Game.Equipment;
using Game.Level;

namespace Game.World;

/// <summary>The room of a restaurant, with everything that stands in it.</summary>
public sealed class RestaurantView : Behaviour, IStation
{
    public Transform? ClientsSpawnPoint, ExitPoint;
    public ParticleSystem? ExtraClientParticle;

    /// <summary>In the order of the room, unless it says another one.</summary>
    public BaseViewPlacement[] Placements = [];

    readonly TickScheduler _scheduler = new();

    static RestaurantView() => GameLoop.OnReset(static () => View = null);

    /// <summary>The one that was enabled last.</summary>
    public static RestaurantView? View { get; private set; }

    string IStation.Name => nameof(RestaurantView);

    public IScheduler Scheduler => _scheduler;

    /// <summary>Where guests appear.</summary>
    public Vector3 ClientsSpawnPosition => PositionOf(ClientsSpawnPoint);

    public Vector3 ClientExitPosition => PositionOf(ExitPoint);

    /// <summary>Marks a guest whom the player has invited.</summary>
    public void PlayExtraClientParticle()
    {
        if (ExtraClientParticle.IsAlive())
            ExtraClientParticle.Play();
    }

    protected override void OnWake()
    {
        if (Placements.Length == 0)
            Placements = [.. GetAllInChildren<BaseViewPlacement>(includeInactive: true)];
    }

    protected override void OnEnable() => View = this;

    protected override void OnFixedUpdate() => _scheduler.Tick();

    protected override void OnDestroy() => _scheduler.Dispose();

    Vector3 PositionOf(Transform? point) => point?.Position ?? Transform.Position;
}
