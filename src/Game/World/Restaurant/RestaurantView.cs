using System.Reactive.Concurrency;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// The room of a restaurant, with everything that stands in it. Its staff and its camera come with
/// <see cref="Initialize"/>: until then it is only a picture, as cut-scenes and menus want it.
/// </summary>
public sealed class RestaurantView : Behaviour, IStation
{
    /// <summary>The ways on which people walk here.</summary>
    [Authored] NavigationGraph? _graphAsset = null;
    [Authored] ZCameraController? _camera = null;

    public ServentaAgentView? Admin, Waiter;
    public Transform? ClientsSpawnPoint, ExitPoint;
    public ParticleSystem? ExtraClientParticle;

    // In the order of the room, unless it says another one.
    public BaseViewPlacement[] Placements = [];
    public PlacementDecor[] PlacementDecor = [];
    public BaseDecorTargetView[] DecorTargets = [];

    public EquipmentDecorPair[] EquipmentDecor = [];

    readonly TickScheduler _scheduler = new();
    readonly Dictionary<EquipmentType, List<BaseViewPlacement>> _placementsByCode = [];
    readonly Dictionary<Type, List<BaseViewPlacement>> _placementsByType = [];
    readonly Dictionary<Type, List<BaseDecorTargetView>> _decorTargetsByType = [];
    PlacementSlotPoint _adminStartPoint, _waiterStartPoint;

    static RestaurantView() => GameLoop.OnReset(static () => View = null);

    /// <summary>What is only seen together with a piece of equipment.</summary>
    [Authored]
    public sealed class EquipmentDecorPair
    {
        public EquipmentType Code;
        public SceneObject[] Decorations = [];
    }

    /// <summary>The one that was enabled last.</summary>
    public static RestaurantView? View { get; private set; }

    string IStation.Name => nameof(RestaurantView);

    public IScheduler Scheduler => _scheduler;

    internal NavigationGraph? Ways => _graphAsset;

    /// <summary>What players always see of the room while they play, whatever their screen is like.</summary>
    internal Rect? AlwaysSeen => _camera?.IngameBounds.Inner.Bounds;

    public ZCamera? ZCamera => _camera?.Camera;

    /// <summary>Where guests appear.</summary>
    public Vector3 ClientsSpawnPosition => PositionOf(ClientsSpawnPoint);

    public Vector3 ClientExitPosition => PositionOf(ExitPoint);

    /// <summary>Opens the room: who works here comes, and everything can be found by its kind.</summary>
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
        (_waiterStartPoint, _adminStartPoint) = (StartOf(Waiter), StartOf(Admin));
        foreach (var part in (Component?[])[_camera, Waiter, Admin])
            part?.SceneObject.SetActive(true);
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
            index.Add(key, items = []);
        items.Add(item);
    }

    static PlacementSlotPoint StartOf(ServentaAgentView? agent) => agent == null ? default : new(agent.Transform.Position, FacingSide.Left);

    public IReadOnlyList<BaseViewPlacement> GetPlacements(EquipmentType code) => _placementsByCode.TryGetValue(code, out var placements) ? placements : [];

    /// <summary>The first one for that equipment.</summary>
    public BaseViewPlacement? GetPlacement(EquipmentType code) => _placementsByCode.TryGetValue(code, out var placements) ? placements[0] : null;

    /// <summary>Those of exactly that type.</summary>
    public List<T> GetPlacements<T>() where T : BaseViewPlacement
    {
        var placements = new List<T>();
        GetPlacementsNonAlloc(placements);
        return placements;
    }

    /// <inheritdoc cref="GetPlacements{T}()"/>
    public void GetPlacementsNonAlloc<T>(ICollection<T> placements) where T : BaseViewPlacement => CopyTo(_placementsByType.GetValueOrDefault(typeof(T)), placements);

    /// <inheritdoc cref="GetPlacements{T}()"/>
    public T? GetPlacement<T>() where T : BaseViewPlacement => _placementsByType.TryGetValue(typeof(T), out var placements) ? (T)placements[0] : null;

    /// <inheritdoc cref="GetPlacements{T}()"/>
    public void GetDecorTargetsNonAlloc<T>(ICollection<T> targets) where T : BaseDecorTargetView => CopyTo(_decorTargetsByType.GetValueOrDefault(typeof(T)), targets);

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

    public IReadOnlyList<SceneObject> GetEquipmentDecor(EquipmentType code) => Array.Find(EquipmentDecor, pair => pair.Code == code)?.Decorations ?? [];

    public IReadOnlyList<SceneObject> GetReceptionDecor() => GetEquipmentDecor(EquipmentType.ReceptionInOut);

    /// <summary>Where he stands when nobody wants anything of him.</summary>
    public PlacementSlotPoint GetAgentInitialCoordinates(AgentType agent) => agent switch
    {
        AgentType.Waiter => _waiterStartPoint,
        AgentType.Admin => _adminStartPoint,
        _ => throw new ArgumentOutOfRangeException(nameof(agent), agent, "Nobody like that works here."),
    };

    /// <summary>Marks a guest whom the player has invited.</summary>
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
