using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using SVCore;
using Varnholt.Tools.EnumExtensions;

namespace Game.Models;

/// <summary>How many of each boost the player has, and whether he may use it now. Only the numbers are kept.</summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class BoostsModel : BaseModel
{
    readonly Dictionary<BoostTypeEnum, ReactiveValue<BoostState>> _states = [];
    readonly Dictionary<BoostTypeEnum, int> _unlockHolders = [];
    readonly CompositeDisposable _unlocks = [];
    PlayerSaveData _record = null!;

    /// <param name="Active">It works in the present level.</param>
    /// <param name="CooldownFrom">On the game's clock, like its end. A clock that was set to before it ends the cooldown.</param>
    /// <param name="Unlocked">The player has reached its level.</param>
    /// <param name="ForcedUnlock">Somebody, such as a lesson, lends it to him.</param>
    public readonly record struct BoostState(bool Active, int Left, DateTime CooldownFrom, DateTime CooldownUntil, bool Unlocked, bool ForcedUnlock)
    {
        public bool IsUnlocked => Unlocked || ForcedUnlock;

        public bool CanUse => IsUnlocked && !Active && Left > 0;

        public bool IsInCooldown => CooldownLeft > 0;

        /// <summary>In seconds.</summary>
        public double CooldownLeft => CoreHub.Time.Now is var now && now >= CooldownFrom ? Math.Max(0, (CooldownUntil - now).TotalSeconds) : 0;

        public override string ToString() => $"Unlocked: {IsUnlocked}, Active: {Active}, Left: {Left}";
    }

    public BoostCountsView BoostCounts { get; private set; } = null!;

    /// <summary>The default for what is no boost.</summary>
    public BoostState GetState(BoostTypeEnum type) => _states.TryGetValue(type, out var state) ? state.Value : default;

    public IReadOnlyReactiveValue<BoostState> ObserveState(BoostTypeEnum type) => _states.TryGetValue(type, out var state) ? state : new ReactiveValue<BoostState>();

    public void SetCount(BoostTypeEnum type, int value, GenericOperationSource reason) => _record.BoostCounts[type] = value;

    public void AddCount(BoostTypeEnum type, int delta, GenericOperationSource reason) => SetCount(type, BoostCounts.GetCount(type) + delta, reason);

    public void SetUnlocked(BoostTypeEnum type, bool unlocked) => Change(type, state => state with { Unlocked = unlocked });

    public void SetActive(BoostTypeEnum type, bool active) => Change(type, state => state with { Active = active });

    public void SetCooldown(BoostTypeEnum type, float seconds, GenericOperationSource reason)
    {
        var now = CoreHub.Time.Now;
        Change(type, state => state with { CooldownFrom = now, CooldownUntil = now.AddSeconds(seconds) });
    }

    /// <summary>Unlocked for everybody until all who asked for it have disposed what they got.</summary>
    public IDisposable AcquireForcedUnlock(BoostTypeEnum type)
    {
        HoldUnlock(type, 1);
        var handle = Disposable.Create(() => HoldUnlock(type, -1));
        _unlocks.Add(handle);
        return handle;
    }

    protected override void OnStart()
    {
        _record = CoreHub.ContextManager.Get<StorageContext>().Get<PlayerSaveData>();
        BoostCounts = new(_record.BoostCounts);
        foreach (var type in EnumTools<BoostTypeEnum>.Values)
        {
            if (type <= BoostTypeEnum.Unknown)
                continue;
            _states[type] = new();
            BoostCounts.ObserveCount(type).Subscribe(count => Change(type, state => state with { Left = count }));
        }
    }

    protected override void OnReset() => _unlocks.Clear();

    void HoldUnlock(BoostTypeEnum type, int delta)
    {
        var holders = _unlockHolders[type] = _unlockHolders.GetValueOrDefault(type) + delta;
        Change(type, state => state with { ForcedUnlock = holders > 0 });
    }

    void Change(BoostTypeEnum type, Func<BoostState, BoostState> change)
    {
        var state = _states[type];
        state.Value = change(state.Value);
    }

    /// <summary>The numbers as others may read them.</summary>
    public sealed class BoostCountsView(ReactiveDictionary<BoostTypeEnum, int> counts)
    {
        public int GetCount(BoostTypeEnum type) => counts.TryGetValue(type, out var count) ? count : 0;

        /// <summary>The present number at once, then after every change of any.</summary>
        public IObservable<int> ObserveCount(BoostTypeEnum type) => ((IChanging)counts).Changed.Select(_ => GetCount(type)).StartWith(GetCount(type));
    }
}
