using System.Linq;
using Engine;
using Game.Config;
using Game.Models;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.EnumExtensions;

namespace Game.World;

/// <summary>
/// Lets currency fly to its counters. Whoever gives the player something adds it to his purse first, and then shows here how it
/// arrives; until it has, the counters show less.
/// </summary>
public sealed class BurstParticlesController : BaseDataContext
{
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly CurrencyModel _currencies = null!;

    const float UsualDelay = 0.2f;    // seconds before the first flight
    const float NextDelay = 0.555f;   // seconds between two flights that are made together

    /// <summary>How many flights of each kind are ready from the start. More are made when they are needed.</summary>
    [Authored] public int PreallocatedSystems = 8;

    readonly Dictionary<BurstParticles, List<BurstParticles>> _systemPoolsByTemplates = [];
    readonly List<ParticleLaunchOperation> _scheduledOperations = [];   // those that wait to be launched together
    readonly List<ParticleLaunchOperation> _existingOperations = [];    // all whose icons have not landed yet
    Transform _particlesOverlayDock = null!;
    Transform _particlesWorldDock = null!;

    static IScreenWorldConvertor Convertor => CoreHub.FloatingHintManager;

    protected override void OnWake()
    {
        base.OnWake();
        _particlesOverlayDock = MakeDock(SortingOrders.Overlay);
        _particlesWorldDock = MakeDock(SortingOrders.Preload);
        foreach (var type in EnumTools<CurrencyTypeEnum>.Values)
            if (!_systemPoolsByTemplates.ContainsKey(TemplateOf(type)))
                for (var i = 0; i < PreallocatedSystems; i++)
                    AllocateNewBurstSystem(type);
    }

    BurstParticles TemplateOf(CurrencyTypeEnum type) => _databases.BurstParticlesDB.GetTemplate(type);

    /// <summary>Makes an object below which flights are drawn, above or below the windows.</summary>
    static Transform MakeDock(SortingOrders order)
    {
        var canvas = CoreHub.FloatingHintManager.Canvas!;
        var dock = new SceneObject($"Particles[{order}]", canvas.Transform, typeof(RectTransform)) { Layer = canvas.SceneObject.Layer };
        ((RectTransform)dock.Transform).Fill();
        dock.Add<SortableSceneObject>().SortingOrder = order;
        dock.GetInParents<SceneObjectSorter>(includeInactive: true)?.Sort();
        return dock.Transform;
    }

    BurstParticles AllocateNewBurstSystem(CurrencyTypeEnum type)
    {
        var template = TemplateOf(type);
        if (!_systemPoolsByTemplates.TryGetValue(template, out var pool))
        {
            pool = [];
            _systemPoolsByTemplates.Add(template, pool);
        }
        var system = template.Spawn<BurstParticles>(_particlesOverlayDock, activated: false)!;
        pool.Add(system);
        return system;
    }

    BurstParticles GetFreeSystem(CurrencyTypeEnum type)
    {
        var pool = _systemPoolsByTemplates.GetValueOrDefault(TemplateOf(type));
        pool?.RemoveAll(static system => !system.IsAlive());
        var free = pool?.Find(static system => !system.IsBusy) ?? AllocateNewBurstSystem(type);
        free.SetBusy(true);
        return free;
    }

    // These plan flights from a place on the screen or in the room. Of several, the first has the given delay, and each other one
    // comes a moment later.

    public ParticleLaunchOperation CreateOperationFromScreenPosition(ParticleLaunchData data, Vector3 screenPosition, float delay)
    {
        ParticleLaunchOperation? operation = null;
        operation = new(data.Type, screenPosition, onFinalize: () => _existingOperations.Remove(operation!))
        {
            Delay = delay, InitialTargetValue = data.InitialAmount, FinalTargetValue = data.FinalAmount,
        };
        _existingOperations.Add(operation);
        return operation;
    }

    public List<ParticleLaunchOperation> CreateOperationFromScreenPosition(IEnumerable<ParticleLaunchData> data, Vector3 screenPosition,
        float delay) => [.. data.Select((one, i) => CreateOperationFromScreenPosition(one, screenPosition, delay + i * NextDelay))];

    public ParticleLaunchOperation CreateOperationWithNoPosition(ParticleLaunchData data, float delay) =>
        CreateOperationFromScreenPosition(data, Vector3.Zero, delay);

    public List<ParticleLaunchOperation> CreateOperationWithNoPosition(IEnumerable<ParticleLaunchData> data, float delay) =>
        CreateOperationFromScreenPosition(data, Vector3.Zero, delay);

    public ParticleLaunchOperation CreateOperationFromTransform(ParticleLaunchData data, Transform? transform, float delay) =>
        CreateOperationFromScreenPosition(data, PlaceOf(transform), delay);

    public List<ParticleLaunchOperation> CreateOperationFromTransform(IEnumerable<ParticleLaunchData> data, Transform? transform,
        float delay) => CreateOperationFromScreenPosition(data, PlaceOf(transform), delay);

    public ParticleLaunchOperation CreateOperationFromWorldPosition(ParticleLaunchData data, Vector3 worldPosition, float delay) =>
        CreateOperationFromScreenPosition(data, Convertor.WorldToScreen(worldPosition), delay);

    public List<ParticleLaunchOperation> CreateOperationFromWorldPosition(IEnumerable<ParticleLaunchData> data, Vector3 worldPosition,
        float delay) => CreateOperationFromScreenPosition(data, Convertor.WorldToScreen(worldPosition), delay);

    static Vector3 PlaceOf(Transform? transform) => transform.IsAlive() ? Convertor.TransformToScreen(transform) : Vector3.Zero;

    // These plan flights for later, when all are launched together.

    public bool IsAnyBurstParticlesScheduled => _scheduledOperations.Count > 0;

    public void ScheduleOperationBurst(ParticleLaunchOperation operation) => _scheduledOperations.Add(operation);

    public void ScheduleOperationBurst(IEnumerable<ParticleLaunchOperation> operations) => _scheduledOperations.AddRange(operations);

    public void ScheduleBurstFromTransform(ParticleLaunchData data, Transform? transform) =>
        ScheduleOperationBurst(CreateOperationFromTransform(data, transform, UsualDelay));

    public void ScheduleBurstFromTransform(IEnumerable<ParticleLaunchData> data, Transform? transform) =>
        ScheduleOperationBurst(CreateOperationFromTransform(data, transform, UsualDelay));

    public void ScheduleBurstFromScreenPosition(ParticleLaunchData data, Vector3 position) =>
        ScheduleOperationBurst(CreateOperationFromScreenPosition(data, position, UsualDelay));

    public void ScheduleBurstFromScreenPosition(IEnumerable<ParticleLaunchData> data, Vector3 position) =>
        ScheduleOperationBurst(CreateOperationFromScreenPosition(data, position, UsualDelay));

    public void ScheduleBurstFromWorldPosition(ParticleLaunchData data, Vector3 position) =>
        ScheduleOperationBurst(CreateOperationFromWorldPosition(data, position, UsualDelay));

    public void ScheduleBurstFromWorldPosition(IEnumerable<ParticleLaunchData> data, Vector3 position) =>
        ScheduleOperationBurst(CreateOperationFromWorldPosition(data, position, UsualDelay));

    /// <summary>Gives up all scheduled flights. The counters show at once what the player has.</summary>
    public void ClearSchedule()
    {
        ParticleLaunchOperation[] operations = [.. _scheduledOperations];
        _scheduledOperations.Clear();
        foreach (var operation in operations)
            operation.Release();
    }

    /// <summary>Launches all scheduled flights. Ends with the one that was scheduled last.</summary>
    public Task LaunchAllScheduledBurstParticlesAsync()
    {
        if (!IsAnyBurstParticlesScheduled)
            return Task.CompletedTask;
        ParticleLaunchOperation[] operations = [.. _scheduledOperations];
        _scheduledOperations.Clear();
        return LaunchOperationBurstAsync(operations);
    }

    // These launch flights at once.

    public Task LaunchOperationBurstAsync(ParticleLaunchOperation operation) => LaunchOperationBurstAsync([operation]);

    /// <summary>Launches several flights together. Ends with the last of the list.</summary>
    public Task LaunchOperationBurstAsync(IReadOnlyList<ParticleLaunchOperation> operations)
    {
        SoundController.Instance?.PlayUISound(UISoundType.ParticleBegin);
        var last = Task.CompletedTask;
        for (var i = 0; i < operations.Count; i++)
        {
            last = LaunchBurstParticleAsync(operations[i]);
            if (i < operations.Count - 1)
                last.Forget();
        }
        return last;
    }

    public Task LaunchBurstFromTransformAsync(ParticleLaunchData data, Transform? transform) =>
        LaunchOperationBurstAsync(CreateOperationFromTransform(data, transform, UsualDelay));

    public Task LaunchBurstFromTransformAsync(IEnumerable<ParticleLaunchData> data, Transform? transform) =>
        LaunchOperationBurstAsync(CreateOperationFromTransform(data, transform, UsualDelay));

    public Task LaunchBurstFromScreenPositionAsync(ParticleLaunchData data, Vector3 position) =>
        LaunchOperationBurstAsync(CreateOperationFromScreenPosition(data, position, UsualDelay));

    public Task LaunchBurstFromScreenPositionAsync(IEnumerable<ParticleLaunchData> data, Vector3 position) =>
        LaunchOperationBurstAsync(CreateOperationFromScreenPosition(data, position, UsualDelay));

    public Task LaunchBurstFromWorldPositionAsync(ParticleLaunchData data, Vector3 position) =>
        LaunchOperationBurstAsync(CreateOperationFromWorldPosition(data, position, UsualDelay));

    public Task LaunchBurstFromWorldPositionAsync(IEnumerable<ParticleLaunchData> data, Vector3 position) =>
        LaunchOperationBurstAsync(CreateOperationFromWorldPosition(data, position, UsualDelay));

    async Task LaunchBurstParticleAsync(ParticleLaunchOperation operation)
    {
        var system = GetFreeSystem(operation.Type);
        try
        {
            var dock = operation.Has(ParticleLaunchOperationFlags.WorldParticle) ? _particlesWorldDock : _particlesOverlayDock;
            if (system.Transform.Parent != dock)
                system.Transform.SetParent(dock, keepWorldPlace: false);
            CaptureOperationTarget(operation);
            var icon = operation.SpriteOptions.Sprite ?? _currencies.GetIcon(operation.Type);
            var counter = ParticleTargetController.GetTarget(operation.Type).Component;
            await system.LaunchAsync(operation, icon, Convertor, counter);
        }
        finally
        {
            operation.Release();
            Free(system).Forget();
        }
    }

    /// <summary>Waits until nothing of a flight is seen any more, and keeps its particle system for the next one.</summary>
    static async Task Free(BurstParticles system)
    {
        if (!system.IsAlive())
            return;
        await system.Release();
        system.SetBusy(false);
        if (system.IsAlive())
            system.SceneObject.SetActive(false);
    }

    /// <summary>Sets the counter of a flight back to what it showed before, so that it can count up as icons land.</summary>
    public void CaptureOperationTarget(ParticleLaunchOperation operation)
    {
        if (operation.IsCaptured)
            return;
        var target = ParticleTargetController.GetTarget(operation.Type).Component;
        operation.Capture(target == null ? null : target.Release);
        if (target == null)
            return;
        var wasCaptured = target.IsCaptured;
        target.Capture();
        if (!wasCaptured)
            target.SetValueInstant(operation.InitialTargetValue);
    }

    /// <summary>True when a flight of this currency is planned but has not begun. The player owns already what it brings.</summary>
    /// <param name="committedValue">What the counter has to show until icons land; -1 when it needs no help.</param>
    public bool IsCurrencyCaptured(CurrencyTypeEnum type, out long committedValue)
    {
        committedValue = -1;
        var flying = FindFlying(type);
        if (flying.Count > 0)
        {
            if (!flying.Exists(static operation => operation.InitialCommited))
                committedValue = flying[0].InitialTargetValue;
            foreach (var operation in flying)
                operation.InitialCommited = true;
            return false;
        }
        if (_existingOperations.Find(operation => operation.Type == type) is not { } planned)
            return false;
        committedValue = planned.InitialTargetValue;
        return true;
    }

    List<ParticleLaunchOperation> FindFlying(CurrencyTypeEnum type)
    {
        var flying = new List<ParticleLaunchOperation>();
        foreach (var system in _systemPoolsByTemplates.GetValueOrDefault(TemplateOf(type), []))
            if (system.IsAlive() && system.IsUIShouldBeLocked && system.LastOperation is { } operation && operation.Type == type)
                flying.Add(operation);
        return flying;
    }

    protected override void OnDestroy()
    {
        foreach (var dock in (Transform[])[_particlesOverlayDock, _particlesWorldDock])
            if (dock.IsAlive())
                dock.SceneObject.Destroy();
        base.OnDestroy();
    }
}
