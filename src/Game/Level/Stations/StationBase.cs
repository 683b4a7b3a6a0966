using System.Reactive.Concurrency;
using System.Reactive.Disposables;
using Game.Boosts;
using Game.Clients;
using Game.Config;
using Game.Models;
using Game.World;

namespace Game.Level;

/// <summary>
/// What one kind of equipment does in a level: it takes wishes of guests and taps of the player, and moves on with every step of
/// the model. Derive from it, accept in <see cref="TryAcceptWish"/> only what you serve, and take the guest's tokens there.
/// </summary>
public abstract class StationBase : IStation, IDisposable
{
    const double ShortestWork = 0.01;   // seconds: a timer of no length never tells its end

    /// <summary>Holds what ends with the station.</summary>
    protected readonly CompositeDisposable Disposables = [];

    TickScheduler? _scheduler;

    public virtual string Name => GetType().Name;

    public bool IsInitialized { get; private set; }

    public GameSession Session { get; private set; } = null!;

    /// <summary>Runs its work at the start of the station's step, such as what agents and guests report.</summary>
    public virtual IScheduler Scheduler => _scheduler ??= new();

    /// <summary>Whether the station works. An inactive one does nothing, takes nothing, and lets its scheduled work wait.</summary>
    protected virtual bool IsActive => true;

    protected WishPriceCalculator PriceCalculator => Session.PriceCalculator;

    /// <summary>Makes the station ready. Later calls do nothing: two states of a session can have the same station.</summary>
    public void Init(GameSession session)
    {
        if (IsInitialized)
            return;
        IsInitialized = true;
        Session = session;
        OnInit();
    }

    public void FixedStep(double seconds)
    {
        if (!IsActive)
            return;
        _scheduler?.Tick();
        TakeTaps(Session.UserActions.Released);
        OnModelStep(seconds);
    }

    /// <summary>Takes what the player did here out of the list, in his order: a slow frame can bring several taps at once.</summary>
    void TakeTaps(List<UserAction> actions)
    {
        var next = 0;
        while (next < actions.Count)
            if (TryHandleUserAction(actions[next]))
                actions.RemoveAt(next);
            else
                next++;
    }

    public void FrameStep(double seconds)
    {
        if (IsActive)
            OnFrame(seconds);
    }

    public bool TryBindWish(in WishRequest request) => IsActive && TryAcceptWish(request);

    /// <summary>True while a tap on a guest whom the station has can help him. Without that he only nods.</summary>
    public virtual bool CanBeTapped(string clientId) => true;

    /// <summary>
    /// Hears a tap on the figure of a guest whom the station has. Where the equipment can do something for him, it counts as one on the
    /// equipment.
    /// </summary>
    public virtual void HearTap(string clientId) { }

    /// <summary>Runs the action with the next step of the station.</summary>
    public void Schedule(Action action) => Scheduler.Schedule(action);

    /// <summary>Runs an action whenever the level begins to be played, or goes on.</summary>
    protected void WhenPlayBegins(Action action)
    {
        Session.StateChanged += Tell;
        Disposables.Add(Disposable.Create(() => Session.StateChanged -= Tell));

        void Tell(SessionState state)
        {
            if (state == SessionState.Play)
                action();
        }
    }

    /// <summary>Gives a task to an agent. False when he refuses it; then the tap that asked for him is lost.</summary>
    /// <param name="isNext"><inheritdoc cref="AgentController.Enqueue" path="/param[@name='isNext']"/></param>
    protected bool Send(AgentTask task, bool isNext = false)
    {
        var isAccepted = Session.AgentManager.TrySubmit(task, isNext);
        if (!isAccepted)
            task.Dispose();
        return isAccepted;
    }

    /// <summary>How long a guest waits here for a wish: boosts, candy and the equipment itself make it longer.</summary>
    protected PatienceProfile GetPatience(WishStep wish, ClientHandle guest, double bonusSeconds) =>
        PatienceProfile.Extend(Session.Modifiers.ApplyOvertime(wish.Timeout, ModifierKind.Patience, guest.HaveCandy), bonusSeconds);

    /// <summary>Makes a timer for work of so many seconds. Boosts make it shorter, and the timer shows that.</summary>
    protected ObservableCountdownTimer CreateWorkTimer(double seconds)
    {
        seconds = Session.Modifiers.Apply(seconds, ModifierKind.TimerScale, out var isModified);
        return new(Math.Max(seconds, ShortestWork)) { IsModified = isModified ? TimerModification.SpeedUp : TimerModification.None };
    }

    /// <summary>Lets money fly from a guest to the counter. It is earned when it lands, and the level does not end before.</summary>
    protected void Earn(int amount, GenericOperationSource source, ClientHandle guest)
    {
        var transaction = Session.OperationController.OpenTransaction();
        Disposables.Add(transaction);
        Session.RestaurantSounds?.Play(RestaurantSoundCue.Payment);
        if (Session.Particles is { } particles)
            particles.LaunchBucks(guest.OverHead, amount, Session.Modifiers.HasModifiers(ModifierKind.Price), Land);
        else
            Land();

        void Land()
        {
            if (Disposables.IsDisposed)
                return;
            Session.OperationController.Earned.Add(amount, source);
            Session.RestaurantSounds?.Play(RestaurantSoundCue.CoinsIncome);
            Disposables.Remove(transaction);   // which disposes it
        }
    }

    protected abstract void OnInit();

    /// <summary>True when the station serves the current wish of the request; it has taken the tokens that it needs then.</summary>
    protected virtual bool TryAcceptWish(WishRequest request) => false;

    /// <summary>True when the action was meant for this station; nobody else gets it then.</summary>
    protected virtual bool TryHandleUserAction(UserAction action) => false;

    protected virtual void OnModelStep(double seconds) { }

    protected virtual void OnFrame(double seconds) { }

    /// <summary>Lets go of all guests and agents, because the level is over.</summary>
    public virtual void Stop() { }

    public virtual void Dispose() => Disposables.Dispose();

    /// <summary>The wish that a guest has now, and the way to take him on.</summary>
    /// <param name="Index">Place of the current wish in the list.</param>
    /// <param name="ViewTokenFactory">Gives the guest's body to a station.</param>
    /// <param name="WishTokenFactory">Gives the guest's wish to a station.</param>
    public readonly record struct WishRequest(string ClientId, ClientGroup? Group, IReadOnlyList<WishStep> Wishes, int Index,
        bool CanObtainViewToken, Func<IStation, ClientHandle> ViewTokenFactory,
        bool CanObtainWishToken, Func<IStation, WishServiceSession> WishTokenFactory)
    {
        public WishStep CurrentWish => Wishes[Index];
    }
}
