using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Models;
using Game.World;
using SVCore;
using Varnholt.Tools.ActionExtensions;

namespace Game.Clients;

/// <summary>
/// The body of a guest in the restaurant: walks, looks somewhere, shows what he wants, and hears taps. It knows no rules of the
/// game; the station that leads the guest hears from it that he has arrived.
/// </summary>
public sealed class ClientView : Behaviour, IFingerTarget, ITappable, IContentCheck
{
    const float DepthJitter = 0.0001f;      // units; no two guests are ever exactly as deep in the room
    const float SlowestTurningSpeed = 0.1f;
    const float CandyDelay = 0.2f;          // seconds

    const float StepToWait = 0.5f, StepToGoOn = 0.7f;   // of a footprint, between two who come together

    static readonly Vector3 _overHead = new(0, 1.5f, 0);

    public NavigationAgent? Agent;

    /// <summary>Draws the guest, and knows whether he can be seen.</summary>
    public Renderer? Renderer;
    public ClientAnimator? Animator;
    public WishBubbleView? WishView;
    public ThinkBubbleView? ThoughtView;

    /// <summary>How fast the guest walks in each mood.</summary>
    public MoodFloatPair[] VelocityByMood = [new(ClientMood.Neutral, 1)];

    [Authored] float _size = 0.3f;   // of the footprint, in world units

    readonly CompositeDisposable _subscriptions = [];
    readonly ReactiveValue<LookDirection> _lookDirection = new();
    IClient? _client;
    Action? _onArrived;
    bool _wasSeen;

    /// <summary>Raised with the guest's id when his wish is tapped.</summary>
    public event Action<string?>? OnClick;

    public event Action? OnWishClickHandled;
    public event Action? OnThoughtBubbleClickHandled;

    /// <summary>Raised once, when the guest is first seen, or goes without ever having been seen.</summary>
    public event Action? OnAfterSpawnScreenReached;

    public float Size => _size;

    /// <summary>What the guest looks like; null for one without a drawn figure.</summary>
    public FigureData? Figure => Animator?.Skeleton.Data;

    /// <summary>The guest who has set out for the same place before this one. While both walk, this one stays a step behind.</summary>
    public ClientView? Ahead { get; set; }

    /// <summary>Where money and thanks rise from, so that they do not hide his face.</summary>
    public Vector3 OverHead => WishView?.Transform.Position ?? Transform.Position + _overHead;

    public IReadOnlyReactiveValue<LookDirection> LookDirection => _lookDirection;

    bool ITappable.TakesTaps => WishView is { IsShown: true } && _client is not { CanBeTapped: false };

    /// <summary>The finger of a lesson points at the wish, where a tap serves the guest.</summary>
    Transform IFingerTarget.FingerPoint => WishView?.BubbleTransform.Value ?? Transform;

    /// <summary>Lets the view show this guest. Call it once, before the first frame of the view.</summary>
    public void BindClient(IClient client)
    {
        _client = client;
        WishView?.Bind(client);
        ThoughtView?.Bind(client);
        Animator?.Configure(client);
        if (Agent is not { } agent)
            return;
        var speed = client.Velocity.CombineLatest(client.TimeScale, static (velocity, scale) => velocity * scale);
        _subscriptions.Add(speed.Subscribe(now => agent.MaxSpeed = now));
    }

    /// <summary>Lets the guest walk somewhere.</summary>
    /// <param name="onArrived">Called in a later frame, unless the guest is sent somewhere else before he arrives.</param>
    public void Move(Vector3 target, Action? onArrived)
    {
        _onArrived = onArrived;
        Agent?.SetTarget(target);
    }

    /// <inheritdoc cref="NavigationAgent.Stop"/>
    public void StopMotion(bool arrive) => Agent?.Stop(arrive);

    /// <summary>Puts the guest somewhere, and he does not walk until <see cref="ReleasePositionControl"/>.</summary>
    public void OverridePosition(Vector3 position)
    {
        if (Agent is not { } agent)
            return;
        agent.Enabled = false;
        agent.SetPosition(position);
    }

    public void ReleasePositionControl()
    {
        if (Agent is { } agent)
            agent.Enabled = true;
    }

    public void SetLookDirection(LookDirection direction) => _lookDirection.Value = direction;

    /// <summary>Says which place in a line the guest has, from 0. Only the first one shows his whole wish.</summary>
    public void SetQueueIndex(int index) => WishView?.SetQueueIndex(index);

    /// <summary>Says whether the guest shows his wishes himself. He does not while something else does it, such as his table.</summary>
    public void AllowSelfBubbles(bool isAllowed) => WishView?.AllowSelfBubbles(isAllowed);

    /// <summary>Lets the bubble of the wish answer a tap.</summary>
    public void AnimateClick()
    {
        WishView?.PlayClickAnimation();
        OnWishClickHandled?.Invoke();
    }

    public void AnimateBubbleTimeout() => WishView?.PlayTimeoutAnimation();

    /// <summary>Lets a sweet fly to the guest's wish, which it follows, and ends when it is there.</summary>
    public async Task GiveCandyAsync(CancellationToken token)
    {
        if (WishView is not { } wishes || !CoreHub.IsGameRunning)
            return;
        var particles = CoreHub.ContextManager.Get<BurstParticlesController>();
        var candy = particles.CreateOperationWithNoPosition(new ParticleLaunchData(CurrencyTypeEnum.Candies, 0, 1), CandyDelay);
        candy.Flags |= ParticleLaunchOperationFlags.ScaledTime
            | ParticleLaunchOperationFlags.WorldParticle
            | ParticleLaunchOperationFlags.VibroMuted;
        using var following = wishes.CandyParticleTarget.Subscribe(target =>
            candy.FlyingOptions = candy.FlyingOptions with { InvertedTarget = target });
        particles.CaptureOperationTarget(candy);
        await particles.LaunchOperationBurstAsync(candy).WaitAsync(token);
    }

    public void FadeOut(Action onDone)
    {
        if (Animator is { } animator)
            animator.FadeOut(onDone);
        else
            onDone();
    }

    /// <summary>How fast the guest walks in a mood. A mood without an entry has the speed of the first one.</summary>
    public float GetRecommendedVelocity(ClientMood mood)
    {
        foreach (var pair in VelocityByMood)
            if (pair.Mood == mood)
                return pair.Value;
        return VelocityByMood[0].Value;
    }

    /// <summary>Answers a tap on the guest's figure. Unlike one on his bubble, it is meant for the equipment that has him.</summary>
    public bool HearTap()
    {
        _client?.HearTap();
        AnimateClick();
        return true;
    }

    /// <summary>Answers a tap on the guest's bubble.</summary>
    public void ProcessClick()
    {
        PlayClickSound();
        OnClick?.Invoke(_client?.Id);
        AnimateClick();
    }

    void ProcessThoughtClick()
    {
        PlayClickSound();
        ThoughtView!.PlayClickAnimation();
        OnThoughtBubbleClickHandled?.Invoke();
    }

    static void PlayClickSound()
    {
        if (CoreHub.IsGameRunning)
            CoreHub.SoundController.PlayUISound(UISoundType.MouseClick);
    }

    protected override void OnWake()
    {
        if (Renderer is { } renderer)
            renderer.Transform.LocalPosition += new Vector3(0, 0, Engine.Random.Range(0, DepthJitter));
        if (WishView is { } wishes)
            wishes.OnClick += ProcessClick;
        if (ThoughtView is { } thoughts)
            thoughts.OnClick += ProcessThoughtClick;
    }

    protected override void OnUpdate()
    {
        if (!_wasSeen && (Renderer == null || Renderer.IsVisible))
            TellSeen();
        if (Agent is not { } agent)
            return;
        agent.CanMove = !IsHeldUp(agent);
        if (agent.Velocity.Length() > SlowestTurningSpeed)
            SetLookDirection(agent.Velocity.X >= 0 ? Equipment.FacingSide.Right : Equipment.FacingSide.Left);
        if (_onArrived is not { } onArrived || !agent.IsTargetReached)
            return;
        _onArrived = null;
        onArrived.TryCatchCall();
    }

    bool IsHeldUp(NavigationAgent agent)
    {
        if (!Ahead.IsAlive() || Ahead.Agent is not { IsTargetReached: false } other || other.DistanceToMove > agent.DistanceToMove)
            return false;
        var step = (Ahead.Transform.Position - Transform.Position).AsVector2().Length();
        return step < _size * (agent.CanMove ? StepToWait : StepToGoOn);
    }

    protected override void OnDestroy()
    {
        _subscriptions.Dispose();
        if (!_wasSeen)
            TellSeen();
    }

    void TellSeen()
    {
        _wasSeen = true;
        OnAfterSpawnScreenReached.TryCatchCall();
        OnAfterSpawnScreenReached = null;
    }

    /// <summary>Reports a figure that is drawn but stands in no list: nobody who looks like it would ever come.</summary>
    void IContentCheck.CheckContent(Action<string> report)
    {
        if (Renderer is not FigureRenderer { Data: { } figure } renderer)
            return;
        if (Assets.Find<ClientViewsDB>("databases/guests") is not { } guests)
            return;
        var highest = 0;
        foreach (var guest in guests)
        {
            if (guest.ViewRef.Load()?.Get<ClientView>()?.Renderer is FigureRenderer other && other.Data == figure)
                return;
            highest = Math.Max(highest, (int)guest.Type);
        }
        var name = figure.Name;
        Assets.Report(renderer, $"nobody comes who looks like {name}; databases/guests.xml needs a line such as "
            + $"<ClientViewConfig id=\"{name}\" type=\"{highest + 1}\" kind=\"Shopper\" viewRef=\"templates/people/{name}\"/>");
    }
}
