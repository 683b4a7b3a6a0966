using System.Reactive.Concurrency;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// Knows the room of a restaurant and everything that stands in it. Its staff and its camera come with <see cref="Initialize"/>: until
/// then it is only a picture, as films and menus want it.
/// </summary>
public sealed class RestaurantView : Behaviour, IStation
{
    [Authored] NavigationGraph? _graphAsset = null;   // the ways on which people walk here
    [Authored] ZCameraController? _camera = null;

    public ServentaAgentView? Admin;
    public ServentaAgentView? Waiter;
    public Transform? ClientsSpawnPoint;
    public Transform? ExitPoint;
    public ParticleSystem? ExtraClientParticle;

    // When content leaves these out, they are everything in the room, in its order.
    public BaseViewPlacement[] Placements = [];
    public PlacementDecor[] PlacementDecor = [];
    public BaseDecorTargetView[] DecorTargets = [];

    public EquipmentDecorPair[] EquipmentDecor = [];

    readonly TickScheduler _scheduler = new();
    readonly Dictionary<EquipmentType, List<BaseViewPlacement>> _placementsByCode = [];
    readonly Dictionary<Type, List<BaseViewPlacement>> _placementsByType = [];
    readonly Dictionary<Type, List<BaseDecorTargetView>> _decorTargetsByType = [];
    PlacementSlotPoint _adminStartPoint;
    PlacementSlotPoint _waiterStartPoint;

    static RestaurantView() => GameLoop.OnReset(static () => View = null);

    /// <summary>Objects that are only seen together with a piece of equipment.</summary>
    [Authored]
    public sealed class EquipmentDecorPair
    {
        public EquipmentType Code;
        public SceneObject[] Decorations = [];
    }

    /// <summary>The room that was enabled last.</summary>
    public static RestaurantView? View { get; private set; }

    string IStation.Name => nameof(RestaurantView);

    public IScheduler Scheduler => _scheduler;

    internal NavigationGraph? Ways => _graphAsset;

    /// <summary>The part of the room that every player sees during a level, whatever his screen is like.</summary>
    internal Rect? AlwaysSeen => _camera?.IngameBounds.Inner.Bounds;

    public ZCamera? ZCamera => _camera?.Camera;

    /// <summary>The place where guests appear.</summary>
    public Vector3 ClientsSpawnPosition => PositionOf(ClientsSpawnPoint);

    public Vector3 ClientExitPosition => PositionOf(ExitPoint);

    /// <summary>Opens the room: the staff comes, and everything can be found by its kind.</summary>
    public void Initialize()
    {
        NavigationGraph.Current = _graphAsset;
        FillIndexes();
        foreach (var decor in PlacementDecor)
        {
            if (GetPlacement(decor.Type) is { } placement)
                decor.Initialize(placement);
            else
                Prod.LogWarning($"Unable to initialize decor for {decor.Type} placement", this);
        }
        _waiterStartPoint = StartOf(Waiter);
        _adminStartPoint = StartOf(Admin);
        _camera?.SceneObject.SetActive(true);
        Waiter?.SceneObject.SetActive(true);
        Admin?.SceneObject.SetActive(true);
    }

    void FillIndexes()
    {
        _placementsByCode.Clear();
        _placementsByType.Clear();
        _decorTargetsByType.Clear();
        foreach (var placement in Placements)
        {
            Add(_placementsByCode, placement.Code, placement);
            Add(_placementsByType, placement.GetType(), placement);
        }
        foreach (var target in DecorTargets)
            Add(_decorTargetsByType, target.GetType(), target);
    }

    static void Add<TKey, T>(Dictionary<TKey, List<T>> index, TKey key, T item) where TKey : notnull
    {
        if (!index.TryGetValue(key, out var items))
        {
            items = [];
            index.Add(key, items);
        }
        items.Add(item);
    }

    static PlacementSlotPoint StartOf(ServentaAgentView? agent) =>
        agent == null ? default : new(agent.Transform.Position, FacingSide.Left);

    public IReadOnlyList<BaseViewPlacement> GetPlacements(EquipmentType code) =>
        _placementsByCode.TryGetValue(code, out var placements) ? placements : [];

    /// <summary>The first placement of a kind of equipment.</summary>
    public BaseViewPlacement? GetPlacement(EquipmentType code) =>
        _placementsByCode.TryGetValue(code, out var placements) ? placements[0] : null;

    /// <summary>All placements of a type, without those of derived types.</summary>
    public List<T> GetPlacements<T>() where T : BaseViewPlacement
    {
        var placements = new List<T>();
        GetPlacementsNonAlloc(placements);
        return placements;
    }

    /// <inheritdoc cref="GetPlacements{T}()"/>
    public void GetPlacementsNonAlloc<T>(ICollection<T> placements) where T : BaseViewPlacement =>
        CopyTo(_placementsByType.GetValueOrDefault(typeof(T)), placements);

    /// <summary>The first placement of a type. Derived types do not count.</summary>
    public T? GetPlacement<T>() where T : BaseViewPlacement =>
        _placementsByType.TryGetValue(typeof(T), out var placements) ? (T)placements[0] : null;

    /// <summary>Finds all points of a type to which visitors behind the menu go, without those of derived types.</summary>
    public void GetDecorTargetsNonAlloc<T>(ICollection<T> targets) where T : BaseDecorTargetView =>
        CopyTo(_decorTargetsByType.GetValueOrDefault(typeof(T)), targets);

    static void CopyTo<TBase, T>(List<TBase>? from, ICollection<T> to) where T : TBase
    {
        to.Clear();
        if (from == null)
            return;
        foreach (var item in from)
            to.Add((T)item!);
    }

    public IReadOnlyList<BaseViewPlacement> GetAllPlacements() => Placements;

    public IReadOnlyList<BaseDecorTargetView> GetAllDecorTargets() => DecorTargets;

    public IReadOnlyList<SceneObject> GetEquipmentDecor(EquipmentType code) =>
        Array.Find(EquipmentDecor, pair => pair.Code == code)?.Decorations ?? [];

    public IReadOnlyList<SceneObject> GetReceptionDecor() => GetEquipmentDecor(EquipmentType.ReceptionInOut);

    /// <summary>Where one of the staff stands when the level begins.</summary>
    public PlacementSlotPoint GetAgentInitialCoordinates(AgentType agent) => agent switch
    {
        AgentType.Waiter => _waiterStartPoint,
        AgentType.Admin => _adminStartPoint,
        _ => throw new ArgumentOutOfRangeException(nameof(agent), agent, "Nobody like that works here."),
    };

    /// <summary>Plays the effect for a guest whom the player has invited.</summary>
    public void PlayExtraClientParticle()
    {
        if (ExtraClientParticle.IsAlive())
            ExtraClientParticle.Play();
    }

    protected override void OnWake()
    {
        FillFromRoom(ref Placements);
        FillFromRoom(ref PlacementDecor);
        FillFromRoom(ref DecorTargets);
    }

    void FillFromRoom<T>(ref T[] parts) where T : Component
    {
        if (parts.Length == 0)
            parts = [.. GetAllInChildren<T>(includeInactive: true)];
    }

    protected override void OnEnable()
    {
        View = this;
        Events?.OnLevelViewLoaded.Invoke(new(this));
    }

    protected override void OnDisable()
    {
        if (!CoreHub.IsQuitting)
            Events?.OnLevelViewDisabled.Invoke(new(this));
    }

    protected override void OnFixedUpdate() => _scheduler.Tick();

    protected override void OnDestroy() => _scheduler.Dispose();

    static GameEvents? Events => GameEvents.Running;

    Vector3 PositionOf(Transform? point) => point?.Position ?? Transform.Position;
}
