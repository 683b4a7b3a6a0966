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
/// A guest of a level. He walks his list of wishes one by one and can be held by two stations at a time: one has his body
/// (<see cref="ClientHandle"/>), one serves his wish (<see cref="WishServiceSession"/>), mostly the same. His mood follows from how he is served.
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

    /// <summary>Raised when the guest's object goes.</summary>
    public NamedEvent OnDestroyed { get; } = new("");

    public ClientView View { get; private set; } = null!;

    public new string Id { get; private set; } = "";

    /// <summary>None for who came alone.</summary>
    public ClientGroup? Group { get; private set; }

    public IClient? GroupLeader { get; private set; }

    public bool HaveCandy { get; private set; }

    public IReadOnlyList<WishStep> Wishes { get; private set; } = [];

    public int CurrentWishIndex { get; private set; }

    public WishStep? PreviousWish { get; private set; }

    /// <summary>Who has the body; none when it is free.</summary>
    public ClientHandle? ViewToken { get; private set; }

    /// <summary>Who serves the wish; none while it waits for a station.</summary>
    public WishServiceSession? WishToken { get; private set; }

    public IReadOnlyReactiveValue<ClientStateFlags> State => _state;
    public IObservable<ClientEvent> Events => _events;
    public IReadOnlyReactiveValue<ClientConsumption?> Interaction => _interaction;
    public IReadOnlyReactiveValue<ClientMood> Mood => _mood;
    public IFreezeEffect FreezeEffect => _freezeEffect;
    public IReadOnlyReactiveValue<float> Velocity => _velocity;
    public IReadOnlyReactiveValue<float> TimeScale => _timeScale;

    /// <summary>Every wish so far was served in time.</summary>
    public IReadOnlyReactiveValue<bool> IsPerfectRun => _isPerfectRun;

    /// <summary>The level goes on at least until he is on his way out.</summary>
    public IReadOnlyReactiveValue<bool> IsBlockingLevelFinish => _isBlockingLevelFinish;

    public bool HasWish => CurrentWishIndex < Wishes.Count;

    public WishStep? CurrentWish => HasWish ? Wishes[CurrentWishIndex] : null;

    /// <summary>He still wants something to eat or to drink, now or later.</summary>
    public bool HasOrders => Wishes.Skip(CurrentWishIndex).Any(static wish => wish is OrderWishStep);

    public bool CanObtainViewToken => ViewToken == null;

    public bool CanObtainWishToken => WishToken == null;

    public ClientThought CurrentThought => ClientThought.None;

    public GameEvents GameplayEvents => _session.Events;

    /// <summary>Of his footprint, for those who stand in line with him.</summary>
    public float GetSize { get; private set; }

    /// <summary>Once, right after he was added to the object of his view.</summary>
    public void Initialize(ClientView view, string id, IReadOnlyList<WishStep> wishes, ClientGroup? group, GameSession session)
    {
        (View, Id, Wishes, Group, _session, GetSize) = (view, id, wishes, group, session, view.Size);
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

    /// <summary>A group walks as fast as its leader, and who leads or is alone as his mood lets him.</summary>
    void BindVelocity()
    {
        if (Group != null && _session.TryGetClient(Group.FirstMemberId, out var leader))
            GroupLeader = leader;
        var velocity = GroupLeader != null && GroupLeader != this ? GroupLeader.Velocity : _mood.Select(View.GetRecommendedVelocity);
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
        return ViewToken = new(this, owner, _state, _interaction, _events, ReleaseViewToken);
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
        return WishToken = new(this, owner, ReleaseWishToken);
    }

    void ReleaseWishToken(WishServiceSession session)
    {
        if (WishToken != session)
            return;
        WishToken = null;
        AdvanceWish();
    }

    /// <summary>For a station that failed while it took the wish: the guest goes on without it, and nobody waits for him there.</summary>
    public void EmergencyKillWishControlToken() => WishToken?.Dispose();

    /// <summary>Counts as failed. False when he wants nothing any more.</summary>
    public bool SkipWish()
    {
        if (CurrentWish is not { } wish)
            return false;
        wish.Result = new(WishStep.Outcome.Failed);
        AdvanceWish();
        return true;
    }

    /// <summary>The next wish is offered to the stations with the next step of the level.</summary>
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
        if (result.Outcome == WishStep.Outcome.Failed || result.ServiceInfo.TimedOut)
        {
            _isPerfectRun.Value = false;
            _mood.Value = ClientMood.Sad;
        }
        else if (result.ServiceInfo.Phase > PatiencePhase.Green)
        {
            _isPerfectRun.Value = false;
            if (_mood.Value > ClientMood.Neutral)
                _mood.Value = ClientMood.Neutral;
        }
        else if (result.ServiceInfo.Phase != null)
        {
            // Who was disappointed once can be consoled, but not delighted.
            if (_isPerfectRun.Value)
                _mood.Value = ClientMood.Happy;
            else if (_mood.Value < ClientMood.Neutral)
                _mood.Value++;
        }
    }

    public void ApplyFreezeEffect(IFreezeEffect effect) => _freezeEffect.Add(effect);

    /// <summary>Unless it is instant, a candy flies to him first.</summary>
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

    public void SetTimeScale(float scale) => _timeScale.Value = scale;

    /// <summary>Fades out, and is gone then.</summary>
    public void Release() => View.FadeOut(Kill);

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
        foreach (var stream in (ReadOnlySpan<IDisposable>)[_state, _events, _interaction, _mood, _velocity, _isPerfectRun, _isBlockingLevelFinish])
            stream.Dispose();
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
