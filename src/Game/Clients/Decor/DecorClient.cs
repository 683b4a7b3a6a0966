using System.Collections;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Equipment;
using Game.Models;
using Game.World;
using SVCore;

namespace Game.Clients;

/// <summary>
/// Somebody who strolls through the restaurant while nobody plays. He wants nothing, and does what the <see cref="DecorClientsDirector"/>
/// says. A tap on what he thinks of earns the player a trifle.
/// </summary>
public sealed class DecorClient : Behaviour, IClient, IDisposable
{
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly CurrencyModel _purse = null!;
    [InjectMark] readonly BurstParticlesController _particles = null!;

    const float ShortestVisit = 10, LongestVisit = 30;   // seconds
    const float RewardHeight = 0.6f, RewardDelay = 0.2f;
    const float SecondsToForget = 0.5f;                  // the bubble of a thought closes in this time

    readonly ReactiveValue<ClientStateFlags> _state = new();
    readonly Emitter<ClientEvent> _events = new();
    readonly ReactiveValue<ClientConsumption?> _interaction = new();
    readonly ReactiveValue<ClientMood> _mood = new(ClientMood.Neutral);
    readonly ReactiveValue<float> _velocity = new();
    readonly CompositeDisposable _disposables = [];
    double _exitTime;

    /// <summary>Raised when the visitor's object is destroyed.</summary>
    public NamedEvent OnDestroyed { get; } = new("");

    public new string Id { get; } = Guid.NewGuid().ToString();

    public ClientView View { get; private set; } = null!;

    public ClientThought CurrentThought { get; private set; }

    /// <summary>True while the visitor has nothing to do, and waits for the director.</summary>
    public bool IsFree { get; private set; }

    /// <summary>The spot where the visitor is or to which he goes; null when he has just come or leaves.</summary>
    public DecorClientTargetView? CurrentTarget { get; private set; }

    public bool WantsExit => _exitTime < Time.Now;

    public IClient? GroupLeader => null;
    public IReadOnlyList<WishStep> Wishes => [];
    public bool HasWish => false;
    public int CurrentWishIndex => 0;
    public WishStep? CurrentWish => null;
    public IReadOnlyReactiveValue<ClientStateFlags> State => _state;
    public IFreezeEffect FreezeEffect { get; } = new ConstantFloatObservable(0);
    public IObservable<ClientEvent> Events => _events;
    public IReadOnlyReactiveValue<ClientConsumption?> Interaction => _interaction;
    public IReadOnlyReactiveValue<ClientMood> Mood => _mood;
    public IReadOnlyReactiveValue<float> Velocity => _velocity;
    public IReadOnlyReactiveValue<float> TimeScale { get; } = new ConstantReactiveValue<float>(1);

    void IClient.SetTimeScale(float scale) => throw new NotImplementedException("Time always goes normally for visitors.");

    /// <summary>Lets the visit begin. Call it once, right after he was added to the object of his view.</summary>
    public void Initialize(ClientView view)
    {
        View = view;
        view.BindClient(this);
        view.Animator?.Animator.SetBool("IsVisitor", true);
        IsFree = true;
        _exitTime = Time.Now + Engine.Random.Range(ShortestVisit, LongestVisit);
        foreach (var stream in (ReadOnlySpan<IDisposable>)[_state, _events, _interaction, _mood, _velocity])
            _disposables.Add(stream);
        _disposables.Add(_mood.Select(view.GetRecommendedVelocity).Subscribe(speed => _velocity.Value = speed));
        view.OnThoughtBubbleClickHandled += TakeReward;
        _disposables.Add(Disposable.Create(() => view.OnThoughtBubbleClickHandled -= TakeReward));
    }

    public void UpdateMood(ClientMood mood) => _mood.Value = mood;

    /// <summary>Sends the visitor to a spot, where he looks at something for a while.</summary>
    public void PlayTarget(DecorClientTargetView target, float seconds)
    {
        IsFree = false;
        CurrentTarget = target;
        View.Move(target.NavTarget!.Position, () =>
        {
            View.SetLookDirection(target.LookDirection);
            Run(Stay(seconds));
        });
    }

    IEnumerator Stay(float seconds)
    {
        yield return Pause.Seconds(seconds);
        IsFree = true;
    }

    /// <summary>Lets the visitor think of something for a while, in a bubble that the player can tap.</summary>
    public void PlayThoughts(ClientThought thought, float seconds)
    {
        IsFree = false;
        Run(Think(thought, seconds));
    }

    IEnumerator Think(ClientThought thought, float seconds)
    {
        CurrentThought = thought;
        yield return Pause.Seconds(Math.Max(seconds - SecondsToForget, 0));
        CurrentThought = ClientThought.None;
        yield return Pause.Seconds(SecondsToForget);
        IsFree = true;
    }

    /// <summary>Sends the visitor to the exit, where he vanishes.</summary>
    public void PlayExit(Vector3 position)
    {
        StopRoutines();
        IsFree = false;
        CurrentTarget = null;
        CurrentThought = ClientThought.None;
        View.Move(position, Vanish);
    }

    /// <summary>Lets the visitor fade out where he is.</summary>
    public void Release()
    {
        CurrentThought = ClientThought.None;
        View.FadeOut(Vanish);
    }

    void Vanish()
    {
        if (!this.IsAlive() || !SceneObject.IsAlive())
            return;
        Enabled = false;
        SceneObject.Destroy();
    }

    void TakeReward()
    {
        StopRoutines();
        CurrentThought = ClientThought.None;
        IsFree = true;
        View.ThoughtView!.PlayRewardEffect();
        var reward = _databases.ThinkingBubblesConfig.PickReward();
        if (reward.Amount > 0)
            Give(reward);
        View.ThoughtView.ForceHide();
    }

    void Give(CurrencyAmount reward)
    {
        _purse.Add(reward.Currency, reward.Amount, GenericOperationSource.ThinkingBubbleInLobby);
        var balance = _purse.GetBalance(reward.Currency);
        var gain = new ParticleLaunchData(reward.Currency, balance - reward.Amount, balance);
        var start = View.ThoughtView!.Transform.Position + new Vector3(0, RewardHeight, 0);
        var flight = _particles.CreateOperationFromWorldPosition(gain, start, RewardDelay);
        _particles.CaptureOperationTarget(flight);
        _particles.LaunchOperationBurstAsync(flight).Forget();
    }

    protected override void OnDestroy() => OnDestroyed.Invoke();

    public void Dispose() => _disposables.Dispose();
}
