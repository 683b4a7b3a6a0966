using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using SVCore;
using Varnholt.Tools.EnumExtensions;

namespace Game.Models;

/// <summary>How many of each boost the player has, and whether he may use it now. Only how many there are is saved.</summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class BoostsModel : BaseModel
{
    [InjectMark] readonly PlayerSaveData _record = null!;

    readonly Dictionary<BoostTypeEnum, ReactiveValue<BoostState>> _states = [];
    readonly Dictionary<BoostTypeEnum, int> _unlockHolders = [];
    readonly CompositeDisposable _unlocks = [];

    /// <param name="Active">The boost works in the present level.</param>
    /// <param name="Left">How many of the boost the player has.</param>
    /// <param name="CooldownFrom">When the cooldown began. It also ends when the clock is set to an earlier time than this.</param>
    /// <param name="CooldownUntil">When the cooldown ends.</param>
    /// <param name="Unlocked">The player has reached the level that brings the boost.</param>
    /// <param name="ForcedUnlock">A lesson, for example, lends the boost to the player.</param>
    public readonly record struct BoostState(
        bool Active, int Left, DateTime CooldownFrom, DateTime CooldownUntil, bool Unlocked, bool ForcedUnlock)
    {
        public bool IsUnlocked => Unlocked || ForcedUnlock;

        public bool CanUse => IsUnlocked && !Active && Left > 0;

        public bool IsInCooldown => CooldownLeft > 0;

        /// <summary>Seconds until the boost can be used again.</summary>
        public double CooldownLeft
        {
            get
            {
                var now = CoreHub.Time.Now;
                return now < CooldownFrom ? 0 : Math.Max(0, (CooldownUntil - now).TotalSeconds);
            }
        }

        public override string ToString() => $"Unlocked: {IsUnlocked}, Active: {Active}, Left: {Left}";
    }

    public BoostCountsView BoostCounts { get; private set; } = null!;

    /// <summary>The state of a boost; the default for a type that is no boost.</summary>
    public BoostState GetState(BoostTypeEnum type) => _states.TryGetValue(type, out var state) ? state.Value : default;

    public IReadOnlyReactiveValue<BoostState> ObserveState(BoostTypeEnum type) =>
        _states.TryGetValue(type, out var state) ? state : new ReactiveValue<BoostState>();

    public void SetCount(BoostTypeEnum type, int value, GenericOperationSource reason) => _record.BoostCounts[type] = value;

    public void AddCount(BoostTypeEnum type, int delta, GenericOperationSource reason) =>
        SetCount(type, BoostCounts.GetCount(type) + delta, reason);

    public void SetUnlocked(BoostTypeEnum type, bool unlocked) => Change(type, state => state with { Unlocked = unlocked });

    public void SetActive(BoostTypeEnum type, bool active) => Change(type, state => state with { Active = active });

    public void SetCooldown(BoostTypeEnum type, float seconds, GenericOperationSource reason)
    {
        var now = CoreHub.Time.Now;
        Change(type, state => state with { CooldownFrom = now, CooldownUntil = now.AddSeconds(seconds) });
    }

    /// <summary>Unlocks a boost until everybody who asked for it has disposed what he got.</summary>
    public IDisposable AcquireForcedUnlock(BoostTypeEnum type)
    {
        HoldUnlock(type, 1);
        var handle = Disposable.Create(() => HoldUnlock(type, -1));
        _unlocks.Add(handle);
        return handle;
    }

    protected override void OnStart()
    {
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
        var holders = _unlockHolders.GetValueOrDefault(type) + delta;
        _unlockHolders[type] = holders;
        Change(type, state => state with { ForcedUnlock = holders > 0 });
    }

    void Change(BoostTypeEnum type, Func<BoostState, BoostState> change)
    {
        var state = _states[type];
        state.Value = change(state.Value);
    }

    /// <summary>How many of each boost the player has, for everybody who only reads it.</summary>
    public sealed class BoostCountsView(ReactiveDictionary<BoostTypeEnum, int> counts)
    {
        public int GetCount(BoostTypeEnum type) => counts.TryGetValue(type, out var count) ? count : 0;

        /// <summary>Tells the present number at once, and again whenever the number of any boost changes.</summary>
        public IObservable<int> ObserveCount(BoostTypeEnum type) =>
            ((IChanging)counts).Changed.Select(_ => GetCount(type)).StartWith(GetCount(type));
    }
}
