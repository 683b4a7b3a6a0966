using System.Linq;
using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Engine.Streams;
using Game.Level;
using Game.World;
using SVCore;

namespace Game.Clients;

/// <summary>
/// A guest of a level. He walks his list of wishes one by one and can be held by two stations at a time, mostly the same: one has his
/// body (<see cref="ClientHandle"/>), one serves his wish (<see cref="WishServiceSession"/>). His mood follows from how he is served.
/// </summary>
public sealed class Client : Behaviour, IClient, IDisposable
{
    readonly CompositeDisposable _disposables = [];
    readonly CancellationTokenSource _cancellation = new();
    readonly ReactiveValue<ClientStateFlags> _state = new();
    readonly Emitter<ClientEvent> _events = new();
    readonly ReactiveValue<ClientConsumption?> _interaction = new();
    readonly ReactiveValue<ClientMood> _mood = new(ClientMood.Neutral);
    readonly ReactiveValue<float> _velocity = new(), _timeScale = new(1);
    readonly ReactiveValue<bool> _isPerfectRun = new(true), _isBlockingLevelFinish = new(true);
    readonly EffectSum _freezeEffect = new();
    GameSession _session = null!;

    /// <summary>Raised when the guest's object is destroyed.</summary>
    public NamedEvent OnDestroyed { get; } = new("");

    public ClientView View { get; private set; } = null!;

    public new string Id { get; private set; } = "";

    /// <summary>The guests he came with; null for a guest who came alone.</summary>
    public ClientGroup? Group { get; private set; }

    public IClient? GroupLeader { get; private set; }

    public bool HaveCandy { get; private set; }

    public IReadOnlyList<WishStep> Wishes { get; private set; } = [];

    public int CurrentWishIndex { get; private set; }

    public WishStep? PreviousWish { get; private set; }

    /// <summary>The hold of a station on the guest's body; null while no station moves him.</summary>
    public ClientHandle? ViewToken { get; private set; }

    /// <summary>The hold of a station on the guest's wish; null while the wish waits for a station.</summary>
    public WishServiceSession? WishToken { get; private set; }

    public IReadOnlyReactiveValue<ClientStateFlags> State => _state;
    public IObservable<ClientEvent> Events => _events;
    public IReadOnlyReactiveValue<ClientConsumption?> Interaction => _interaction;
    public IReadOnlyReactiveValue<ClientMood> Mood => _mood;
    public IFreezeEffect FreezeEffect => _freezeEffect;
    public IReadOnlyReactiveValue<float> Velocity => _velocity;
    public IReadOnlyReactiveValue<float> TimeScale => _timeScale;

    /// <summary>True while the guest never got impatient: every wish so far was served before his patience turned yellow.</summary>
    public IReadOnlyReactiveValue<bool> IsPerfectRun => _isPerfectRun;

    /// <summary>True until the guest is on his way out. The level goes on at least until then.</summary>
    public IReadOnlyReactiveValue<bool> IsBlockingLevelFinish => _isBlockingLevelFinish;

    /// <summary>False once the guest has paid, or has lost his patience at the desk. He may still stand there for a moment.</summary>
    public bool CanBeServed
    {
        get
        {
            foreach (var wish in Wishes)
                if (wish is ReceptionPayWish { Result: not null } or TableRequestWishStep { Result.Outcome: WishStep.Outcome.Failed })
                    return false;
            return true;
        }
    }

    public bool HasWish => CurrentWishIndex < Wishes.Count;

    public WishStep? CurrentWish => HasWish ? Wishes[CurrentWishIndex] : null;

    /// <summary>What the guest still wants to eat or to drink, now or later.</summary>
    public IEnumerable<OrderWishStep> Orders => Wishes.Skip(CurrentWishIndex).OfType<OrderWishStep>();

    public bool CanObtainViewToken => ViewToken == null;

    public bool CanObtainWishToken => WishToken == null;

    public ClientThought CurrentThought => ClientThought.None;

    public GameEvents GameplayEvents => _session.Events;

    /// <summary>Width of the guest's footprint, which decides how near others stand in line.</summary>
    public float GetSize { get; private set; }

    /// <summary>Makes the guest ready for the level. Call it once, right after this was added to the object of his view.</summary>
    public void Initialize(ClientView view, string id, IReadOnlyList<WishStep> wishes, ClientGroup? group, GameSession session)
    {
        View = view;
        Id = id;
        Wishes = wishes;
        Group = group;
        GetSize = view.Size;
        _session = session;
        view.BindClient(this);
        session.OperationController.Possible.Add(PriceOfAllWishes(), Models.GenericOperationSource.AllWishesCompletedBonus);
        _disposables.Add(session.Events.OnClientSpawned.Where(spawn => spawn.Client == this).Take(1).Subscribe(_ => BindVelocity()));
    }

    int PriceOfAllWishes()
    {
        var price = 0;
        foreach (var wish in Wishes)
            price += _session.PriceCalculator.GetWishPrice(wish, (int)PatiencePhase.Green);
        return price;
    }

    /// <summary>Lets a group walk as fast as its leader, and everybody else as fast as his own mood makes him.</summary>
    void BindVelocity()
    {
        if (Group != null && _session.TryGetClient(Group.FirstMemberId, out var leader))
            GroupLeader = leader;
        var isLed = GroupLeader != null && GroupLeader != this;
        var velocity = isLed ? GroupLeader!.Velocity : _mood.Select(View.GetRecommendedVelocity);
        _disposables.Add(velocity.Subscribe(speed => _velocity.Value = speed));
    }

    public void FixedTick(double seconds)
    {
        if (_isBlockingLevelFinish.Value && Wishes.Count > 0 && Wishes[^1] is LeaveWishStep { State: not WishStep.WishState.Queued })
            _isBlockingLevelFinish.Value = false;
    }

    public ClientHandle CreateViewToken(IStation owner)
    {
        if (ViewToken != null)
            throw new InvalidOperationException("View token already taken");
        ViewToken = new(this, owner, _state, _interaction, _events, ReleaseViewToken);
        return ViewToken;
    }

    void ReleaseViewToken(ClientHandle handle)
    {
        if (ViewToken == handle)
            ViewToken = null;
    }

    public WishServiceSession CreateWishToken(IStation owner)
    {
        if (WishToken != null)
            throw new InvalidOperationException("Wish token already taken");
        WishToken = new(this, owner, ReleaseWishToken);
        return WishToken;
    }

    void ReleaseWishToken(WishServiceSession session)
    {
        if (WishToken != session)
            return;
        WishToken = null;
        AdvanceWish();
    }

    /// <summary>Takes the wish from a station that failed while it accepted it. The guest goes on to his next one.</summary>
    public void EmergencyKillWishControlToken() => WishToken?.Dispose();

    /// <summary>Goes on to the next wish and counts the current one as failed. False when he wants nothing any more.</summary>
    public bool SkipWish()
    {
        if (CurrentWish is not { } wish)
            return false;
        wish.Result = new(WishStep.Outcome.Failed);
        AdvanceWish();
        return true;
    }

    /// <summary>Goes on to the next wish, which the next step of the level offers to the stations.</summary>
    void AdvanceWish()
    {
        if (CurrentWish is not { } wish)
            return;
        UpdateMood(wish);
        PreviousWish = wish;
        CurrentWishIndex++;
    }

    void UpdateMood(WishStep wish)
    {
        if (wish is not { State: WishStep.WishState.Completed, Result: { } result })
            return;
        var service = result.ServiceInfo;
        if (result.Outcome == WishStep.Outcome.Failed || service.TimedOut)
            Disappoint(ClientMood.Sad);
        else if (service.Phase > PatiencePhase.Green)
            Disappoint(ClientMood.Neutral);
        else if (service.Phase != null)
            Please();
    }

    /// <param name="best">The best mood that he can still be in.</param>
    void Disappoint(ClientMood best)
    {
        _isPerfectRun.Value = false;
        if (_mood.Value > best)
            _mood.Value = best;
    }

    /// <summary>Makes the guest happy, or only consoles him when he was disappointed before.</summary>
    void Please()
    {
        if (_isPerfectRun.Value)
            _mood.Value = ClientMood.Happy;
        else if (_mood.Value < ClientMood.Neutral)
            _mood.Value++;
    }

    public void ApplyFreezeEffect(IFreezeEffect effect) => _freezeEffect.Add(effect);

    /// <summary>Gives the guest a candy, which is seen flying to him unless it is instant.</summary>
    public void GiveCandy(Action onDone, bool instant)
    {
        if (instant)
            TakeCandy(onDone);
        else
            ReceiveCandy(onDone).Forget();
    }

    async Task ReceiveCandy(Action onDone)
    {
        await View.GiveCandyAsync(_cancellation.Token);
        if (!_cancellation.IsCancellationRequested)
            TakeCandy(onDone);
    }

    void TakeCandy(Action onDone)
    {
        HaveCandy = true;
        onDone();
    }

    public bool CanBeTapped => (ViewToken?.Owner as StationBase)?.CanBeTapped(Id) ?? true;

    public void HearTap() => (ViewToken?.Owner as StationBase)?.HearTap(Id);

    public void SetTimeScale(float scale) => _timeScale.Value = scale;

    /// <summary>Lets the guest fade out, and then removes him.</summary>
    public void Release() => View.FadeOut(Kill);

    /// <summary>Removes the guest at once.</summary>
    public void Kill()
    {
        if (!this.IsAlive() || !SceneObject.IsAlive())
            return;
        Enabled = false;
        SceneObject.Destroy();
    }

    public void Dispose()
    {
        if (_disposables.IsDisposed)
            return;
        _cancellation.Cancel();
        _cancellation.Dispose();
        _disposables.Dispose();
        _freezeEffect.Dispose();
        _state.Dispose();
        _events.Dispose();
        _interaction.Dispose();
        _mood.Dispose();
        _velocity.Dispose();
        _isPerfectRun.Dispose();
        _isBlockingLevelFinish.Dispose();
        foreach (var wish in Wishes)
            wish.Dispose();
    }

    protected override void OnDestroy()
    {
        OnDestroyed.Invoke();
        if (_session != null)
            GameplayEvents.OnClientDestroyed.Invoke(new(this));
        Dispose();
    }
}
