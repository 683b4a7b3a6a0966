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
    const float UsualDelay = 0.2f, NextDelay = 0.555f;   // seconds

    /// <summary>Flights of each kind that are ready from the start. More are made when they are needed.</summary>
    [Authored] public int PreallocatedSystems = 8;

    readonly Dictionary<BurstParticles, List<BurstParticles>> _systemPoolsByTemplates = [];
    readonly List<ParticleLaunchOperation> _scheduledOperations = [], _existingOperations = [];
    BurstParticlesDB _particlesDB = null!;
    Transform _particlesOverlayDock = null!, _particlesWorldDock = null!;

    static IScreenWorldConvertor Convertor => CoreHub.FloatingHintManager;

    protected override void OnWake()
    {
        base.OnWake();
        _particlesDB = CoreHub.ContextManager.Get<DatabasesContext>().BurstParticlesDB;
        (_particlesOverlayDock, _particlesWorldDock) = (MakeDock(SortingOrders.Overlay), MakeDock(SortingOrders.Preload));
        foreach (var type in EnumTools<CurrencyTypeEnum>.Values)
            if (!_systemPoolsByTemplates.ContainsKey(_particlesDB.GetTemplate(type)))
                for (var i = 0; i < PreallocatedSystems; i++)
                    AllocateNewBurstSystem(type);
    }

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
        var template = _particlesDB.GetTemplate(type);
        if (!_systemPoolsByTemplates.TryGetValue(template, out var pool))
            _systemPoolsByTemplates.Add(template, pool = []);
        var system = template.Spawn<BurstParticles>(_particlesOverlayDock, activated: false)!;
        pool.Add(system);
        return system;
    }

    BurstParticles GetFreeSystem(CurrencyTypeEnum type)
    {
        var pool = _systemPoolsByTemplates.GetValueOrDefault(_particlesDB.GetTemplate(type));
        pool?.RemoveAll(static system => !system.IsAlive());
        var free = pool?.Find(static system => !system.IsBusy) ?? AllocateNewBurstSystem(type);
        free.SetBusy(true);
        return free;
    }

    // What flies, and from where. Of several the first has the given delay, and each other one comes a moment later.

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

    public List<ParticleLaunchOperation> CreateOperationFromScreenPosition(IEnumerable<ParticleLaunchData> data, Vector3 screenPosition, float delay) =>
        [.. data.Select((one, i) => CreateOperationFromScreenPosition(one, screenPosition, delay + i * NextDelay))];

    public ParticleLaunchOperation CreateOperationWithNoPosition(ParticleLaunchData data, float delay) => CreateOperationFromScreenPosition(data, Vector3.Zero, delay);

    public List<ParticleLaunchOperation> CreateOperationWithNoPosition(IEnumerable<ParticleLaunchData> data, float delay) => CreateOperationFromScreenPosition(data, Vector3.Zero, delay);

    public ParticleLaunchOperation CreateOperationFromTransform(ParticleLaunchData data, Transform? transform, float delay) => CreateOperationFromScreenPosition(data, PlaceOf(transform), delay);

    public List<ParticleLaunchOperation> CreateOperationFromTransform(IEnumerable<ParticleLaunchData> data, Transform? transform, float delay) =>
        CreateOperationFromScreenPosition(data, PlaceOf(transform), delay);

    public ParticleLaunchOperation CreateOperationFromWorldPosition(ParticleLaunchData data, Vector3 worldPosition, float delay) =>
        CreateOperationFromScreenPosition(data, Convertor.WorldToScreen(worldPosition), delay);

    public List<ParticleLaunchOperation> CreateOperationFromWorldPosition(IEnumerable<ParticleLaunchData> data, Vector3 worldPosition, float delay) =>
        CreateOperationFromScreenPosition(data, Convertor.WorldToScreen(worldPosition), delay);

    static Vector3 PlaceOf(Transform? transform) => transform.IsAlive() ? Convertor.TransformToScreen(transform) : Vector3.Zero;

    // For later: until they are launched together, counters can be kept as they are.

    public bool IsAnyBurstParticlesScheduled => _scheduledOperations.Count > 0;

    public void ScheduleOperationBurst(ParticleLaunchOperation operation) => _scheduledOperations.Add(operation);

    public void ScheduleOperationBurst(IEnumerable<ParticleLaunchOperation> operations) => _scheduledOperations.AddRange(operations);

    public void ScheduleBurstFromTransform(ParticleLaunchData data, Transform? transform) => ScheduleOperationBurst(CreateOperationFromTransform(data, transform, UsualDelay));

    public void ScheduleBurstFromTransform(IEnumerable<ParticleLaunchData> data, Transform? transform) => ScheduleOperationBurst(CreateOperationFromTransform(data, transform, UsualDelay));

    public void ScheduleBurstFromScreenPosition(ParticleLaunchData data, Vector3 position) => ScheduleOperationBurst(CreateOperationFromScreenPosition(data, position, UsualDelay));

    public void ScheduleBurstFromScreenPosition(IEnumerable<ParticleLaunchData> data, Vector3 position) => ScheduleOperationBurst(CreateOperationFromScreenPosition(data, position, UsualDelay));

    public void ScheduleBurstFromWorldPosition(ParticleLaunchData data, Vector3 position) => ScheduleOperationBurst(CreateOperationFromWorldPosition(data, position, UsualDelay));

    public void ScheduleBurstFromWorldPosition(IEnumerable<ParticleLaunchData> data, Vector3 position) => ScheduleOperationBurst(CreateOperationFromWorldPosition(data, position, UsualDelay));

    /// <summary>What was scheduled does not fly; the counters show at once what the player has.</summary>
    public void ClearSchedule()
    {
        ParticleLaunchOperation[] operations = [.. _scheduledOperations];
        _scheduledOperations.Clear();
        foreach (var operation in operations)
            operation.Release();
    }

    /// <summary>Ends with the flight that was scheduled last.</summary>
    public Task LaunchAllScheduledBurstParticlesAsync()
    {
        if (!IsAnyBurstParticlesScheduled)
            return Task.CompletedTask;
        ParticleLaunchOperation[] operations = [.. _scheduledOperations];
        _scheduledOperations.Clear();
        return LaunchOperationBurstAsync(operations);
    }

    // At once.

    public Task LaunchOperationBurstAsync(ParticleLaunchOperation operation) => LaunchOperationBurstAsync([operation]);

    /// <summary>All together; ends with the last of them.</summary>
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

    public Task LaunchBurstFromTransformAsync(ParticleLaunchData data, Transform? transform) => LaunchOperationBurstAsync(CreateOperationFromTransform(data, transform, UsualDelay));

    public Task LaunchBurstFromTransformAsync(IEnumerable<ParticleLaunchData> data, Transform? transform) => LaunchOperationBurstAsync(CreateOperationFromTransform(data, transform, UsualDelay));

    public Task LaunchBurstFromScreenPositionAsync(ParticleLaunchData data, Vector3 position) => LaunchOperationBurstAsync(CreateOperationFromScreenPosition(data, position, UsualDelay));

    public Task LaunchBurstFromScreenPositionAsync(IEnumerable<ParticleLaunchData> data, Vector3 position) => LaunchOperationBurstAsync(CreateOperationFromScreenPosition(data, position, UsualDelay));

    public Task LaunchBurstFromWorldPositionAsync(ParticleLaunchData data, Vector3 position) => LaunchOperationBurstAsync(CreateOperationFromWorldPosition(data, position, UsualDelay));

    public Task LaunchBurstFromWorldPositionAsync(IEnumerable<ParticleLaunchData> data, Vector3 position) => LaunchOperationBurstAsync(CreateOperationFromWorldPosition(data, position, UsualDelay));

    async Task LaunchBurstParticleAsync(ParticleLaunchOperation operation)
    {
        var system = GetFreeSystem(operation.Type);
        try
        {
            var dock = operation.Has(ParticleLaunchOperationFlags.WorldParticle) ? _particlesWorldDock : _particlesOverlayDock;
            if (system.Transform.Parent != dock)
                system.Transform.SetParent(dock, keepWorldPlace: false);
            CaptureOperationTarget(operation);
            await system.LaunchAsync(operation, operation.SpriteOptions.Sprite ?? IconOf(operation.Type), Convertor, ParticleTargetController.GetTarget(operation.Type).Component);
        }
        finally
        {
            operation.Release();
            Free(system).Forget();
        }
    }

    /// <summary>The next flight can have it when nothing of this one is seen any more.</summary>
    static async Task Free(BurstParticles system)
    {
        if (!system.IsAlive())
            return;
        await system.Release();
        system.SetBusy(false);
        if (system.IsAlive())
            system.SceneObject.SetActive(false);
    }

    /// <summary>The counter shows what was there before the flight, and goes on from there.</summary>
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

    static Sprite? IconOf(CurrencyTypeEnum type) => CoreHub.Models.Get<CurrencyModel>().GetIcon(type);

    /// <summary>Whether the player is still to see some of a currency arrive that he has already.</summary>
    /// <param name="committedValue">What he has seen so far; -1 when that is known elsewhere.</param>
    public bool IsCurrencyCaptured(CurrencyTypeEnum type, out long committedValue)
    {
        committedValue = -1;
        ParticleLaunchOperation[] flying = [.. _systemPoolsByTemplates.GetValueOrDefault(_particlesDB.GetTemplate(type), [])
            .Where(system => system.IsAlive() && system.IsUIShouldBeLocked && system.LastOperation?.Type == type).Select(static system => system.LastOperation!)];
        if (flying.Length > 0)
        {
            if (!flying.Any(static operation => operation.InitialCommited))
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

    protected override void OnDestroy()
    {
        foreach (var dock in (Transform[])[_particlesOverlayDock, _particlesWorldDock])
            if (dock.IsAlive())
                dock.SceneObject.Destroy();
        base.OnDestroy();
    }
}
