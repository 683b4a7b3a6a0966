using System.Linq;
using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Level;
using Game.Ui;
using Game.World;
using SVCore;
using ParticleTarget = Game.World.Contexts.ParticleTarget;

namespace Game.Clients;

/// <summary>
/// Counts what happens in a level, rewards good service with likes and smiles, and knows whether the goal is reached. It begins
/// with the level, not behind the menu. What flies counts when it has landed, and the level waits for it.
/// </summary>
public sealed class LevelGoalStation : StationBase
{
    readonly ReactiveValue<LevelStatsSnapshot> _stats = new(LevelStatsSnapshot.Initial);
    readonly HashSet<object> _pendingRewards = [];
    bool _isStarted, _isOver;

    public LevelGoalStation(LevelJConfig level)
    {
        Target = level.TargetConfig.Construct();
        Constraints = [.. level.ConstraintsConfig.List.Select(static kind => kind.Construct()).OfType<ILevelConstraint>()];
        if (Target == null || Constraints.Length < level.ConstraintsConfig.List.Length)
            Log.Warning($"Level {level.Number} has a goal that does not exist, and is played without it.");
    }

    /// <summary>What must be collected; null when the configuration names something that does not exist.</summary>
    public ILevelTarget? Target { get; }

    public ILevelConstraint[] Constraints { get; }

    /// <summary>The window that shows the goal; null where nobody watches.</summary>
    public UIHUDTopbarContext? Topbar { get; private set; }

    public IReadOnlyReactiveValue<LevelStatsSnapshot> DetailedStats => _stats;

    LevelStatsSnapshot Stats { get => _stats.Value; set => _stats.Value = value; }

    /// <summary>True when the target is reached and no constraint is broken.</summary>
    public bool IsGoalReached() =>
        (Target == null || Target.IsSuccess()) && !Array.Exists(Constraints, static constraint => constraint.IsFailed());

    /// <summary>True when the level would be lost by that, and is not decided yet.</summary>
    public bool IsForbidden(LevelConstraintConfig.Constraints what) =>
        !_isOver && Array.Exists(Constraints, constraint => constraint.Constraint == what && !constraint.IsFailed());

    /// <summary>True while a like or a smile is still on its way.</summary>
    public bool HasPendingRewards() => _pendingRewards.Count > 0;

    /// <summary>True when what is thrown away does not count, because a lesson has asked for it.</summary>
    public bool ForgivesDrops { get; set; }

    /// <summary>A second chance forgives what broke the constraints.</summary>
    public void ResetConstraintStats() => Stats = Stats with { IsClean = true, NoDrop = true, MissedWishes = 0 };

    protected override void OnInit()
    {
        Disposables.Add(Session.Events.OnLevelStart.AddListener(_ => Start()));
        // A level that is played without the windows around it has no such event.
        WhenPlayBegins(Start);
    }

    void Start()
    {
        if (_isStarted)
            return;
        _isStarted = true;
        if (CoreHub.IsGameRunning && CoreHub.ContextManager.Contains<UIHUDTopbarContext>())
            Topbar = CoreHub.ContextManager.Get<UIHUDTopbarContext>();
        Topbar?.ApplyConstraints(Constraints);
        CountWhatWas();
        CountWhatHappens();
        var context = new ConstraintContext(Session.OperationController, _stats);
        if (Target != null)
        {
            Target.OnProgressChanged += ShowProgress;
            Target.Initialize(context);
        }
        foreach (var constraint in Constraints)
        {
            constraint.OnStatusChanged += OnConstraintChanged;
            constraint.Initialize(context);
        }
        Disposables.Add(Session.Events.OnClientWishCompleted.AddListener(Reward, EventSubscribeFlags.SetOrderLast));
        Disposables.Add(Session.Events.OnLevelCompleted.AddListener(_ => ReleaseGoal(), EventSubscribeFlags.SetOrderFirst));
        ShowProgress();
    }

    /// <summary>Counts the guests who came before the level began, and what they have asked for already.</summary>
    void CountWhatWas()
    {
        var guests = new List<Client>();
        Session.Clients.CopyClientsTo(guests);
        Stats = LevelStatsSnapshot.Initial with
        {
            SpawnedClients = Session.SpawnedClients,
            BoundWishes = guests.Count(static guest => guest.CurrentWish is { IsAuxiliary: false, State: WishStep.WishState.Process }),
        };
    }

    void CountWhatHappens()
    {
        var events = Session.Events;
        Disposables.Add(events.OnClientSpawned.AddListener(_ => { Stats = Stats.WithSpawnedClient(); }));
        Disposables.Add(events.OnTableCleaned.AddListener(_ => { Stats = Stats.WithCleanedTable(); }));
        // Once the player has heard how it went, flies and thrown-away dishes neither take his victory back nor are another reason why
        // he has lost.
        Disposables.Add(events.OnPreLevelCompleted.AddListener(() => { _isOver = true; }));
        Disposables.Add(events.OnSecondChanceUsed.AddListener(() => { _isOver = false; }));
        Disposables.Add(events.OnTableFliesSpawn.AddListener(_ => { Stats = Stats.WithClean(_isOver && Stats.IsClean); }));
        Disposables.Add(events.OnClientServiceCompleted.AddListener(() => { Stats = Stats.WithServedClient(); }));
        Disposables.Add(events.OnClientWishBinded.AddListener(CountBoundWish));
        Disposables.Add(events.OnClientWishCompleted.AddListener(CountCompletedWish));
        if (Session.AgentManager.WaiterHands is not { } hands)
            return;
        hands.SlotEmptied += CountDrop;
        Disposables.Add(Disposable.Create(() => hands.SlotEmptied -= CountDrop));
    }

    void CountBoundWish(GameEvents.ClientWishArgs bound)
    {
        if (!bound.Wish.IsAuxiliary)
            Stats = Stats.WithBoundWish();
    }

    void CountCompletedWish(GameEvents.ClientWishArgs done)
    {
        if (done.Wish.IsAuxiliary)
            return;
        if (done.Wish.Result is { Outcome: WishStep.Outcome.Success })
            Stats = Stats.WithServedWish();
        if (done.Wish.Result is { ServiceInfo.TimedOut: true })
            Stats = Stats.WithMissedWish();
    }

    void CountDrop()
    {
        if (!ForgivesDrops)
            Stats = Stats.WithNoDrop(_isOver && Stats.NoDrop);
    }

    void ShowProgress()
    {
        if (Target != null)
            Topbar?.UpdateProgress(Target.GetProgress());
    }

    void OnConstraintChanged(ILevelConstraint constraint)
    {
        if (constraint.IsFailed())
            Session.FinishLevel(constraint.Constraint.ToString(), LevelEndReason.ConstraintFailed);
        Topbar?.UpdateConstraintsStatuses();
    }

    /// <summary>Earns a like for a guest who is served before he gets impatient, and at the end a smile if he never was.</summary>
    void Reward(GameEvents.ClientWishArgs done)
    {
        var wish = done.Wish;
        if (wish.IsAuxiliary || wish.Result is not { Outcome: WishStep.Outcome.Success } || wish.PatienceTimer?.Phase > PatiencePhase.Green)
            return;
        var smiles = IsLastService(done.Client, wish) && done.Client.IsPerfectRun.Value;
        if (smiles)
            Launch(done, ParticleTarget.Smiles, FloatingParticleKind.Smile, 0.35f);
        Launch(done, ParticleTarget.Likes, FloatingParticleKind.Likes, -0.35f);
        Session.RestaurantSounds?.Play(smiles ? RestaurantSoundCue.SmileIncome : RestaurantSoundCue.LikesIncome);
    }

    /// <summary>True for the last service of a visit: paying at the desk, or the last order where nobody pays there.</summary>
    static bool IsLastService(Client guest, WishStep wish) =>
        wish is ReceptionPayWish
            || (wish is OrderWishStep { IsLastOrder: true } && !guest.Wishes.Any(static one => one is ReceptionPayWish));

    void Launch(GameEvents.ClientWishArgs served, ParticleTarget target, FloatingParticleKind kind, float side)
    {
        var token = new object();
        _pendingRewards.Add(token);
        if (Session.Particles is { } particles)
            particles.LaunchReward(target, kind, served.Client.View.OverHead, new(side, 0, 0), Land);
        else
            Land();

        void Land()
        {
            if (kind == FloatingParticleKind.Smile)
            {
                Stats = Stats.WithSmile();
                Session.Events.OnClientWishSmiled.Invoke(served);
            }
            else
            {
                Stats = Stats.WithLike();
                Session.Events.OnClientWishLiked.Invoke(served);
            }
            _pendingRewards.Remove(token);
        }
    }

    void ReleaseGoal()
    {
        foreach (var constraint in Constraints)
        {
            constraint.OnStatusChanged -= OnConstraintChanged;
            constraint.Dispose();
        }
        if (Target == null)
            return;
        Target.OnProgressChanged -= ShowProgress;
        Target.Dispose();
    }

    public override void Dispose()
    {
        ReleaseGoal();
        base.Dispose();
    }
}
