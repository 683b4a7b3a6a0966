using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Equipment;
using Game.Models;
using Game.World;
using SVCore;
using Varnholt.Tools.ActionExtensions;

namespace Game.Clients;

/// <summary>
/// The body of a guest in the restaurant: walks, looks somewhere, shows what he wants, and hears taps. It knows no rules of the
/// game; whoever leads the guest hears from it that he has arrived.
/// </summary>
public sealed class ClientView : Behaviour, IFingerTarget, IContentCheck
{
    const float DepthJitter = 0.0001f;      // units; so that nobody is ever exactly as deep as another one
    const float SlowestTurningSpeed = 0.1f;
    const float CandyDelay = 0.2f;          // seconds

    static readonly Vector3 _overHead = new(0, 1.5f, 0);

    public NavigationAgent? Agent;

    /// <summary>Says whether the guest can be seen.</summary>
    public Renderer? Renderer;
    public ClientAnimator? Animator;
    public WishBubbleView? WishView;
    public ThinkBubbleView? ThoughtView;

    /// <summary>How fast he walks in which mood.</summary>
    public MoodFloatPair[] VelocityByMood = [new(ClientMood.Neutral, 1)];

    [Authored] float _size = 0.3f;   // of the footprint, in world units

    readonly CompositeDisposable _subscriptions = [];
    readonly ReactiveValue<LookDirection> _lookDirection = new();
    IClient? _client;
    Action? _onArrived;
    bool _wasSeen;

    /// <summary>A tap on the wish, with the guest's id.</summary>
    public event Action<string?>? OnClick;

    public event Action? OnWishClickHandled;
    public event Action? OnThoughtBubbleClickHandled;

    /// <summary>Once, when the guest can be seen first, or goes without ever having been seen.</summary>
    public event Action? OnAfterSpawnScreenReached;

    public float Size => _size;

    /// <summary>What he looks like.</summary>
    public FigureData? Figure => Animator?.Skeleton.Data;

    /// <summary>Where money and thanks rise from, so that they do not hide his face.</summary>
    public Vector3 OverHead => WishView?.Transform.Position ?? Transform.Position + _overHead;

    /// <summary>Who is drawn but stands in no list never comes.</summary>
    void IContentCheck.CheckContent(Action<string> report)
    {
        if (Renderer is not FigureRenderer { Data: { } figure } renderer || Assets.Find<ClientViewsDB>("databases/guests") is not { } guests)
            return;
        var highest = 0;
        foreach (var guest in guests)
        {
            if (guest.ViewRef.Load()?.Get<ClientView>()?.Renderer is FigureRenderer other && other.Data == figure)
                return;
            highest = Math.Max(highest, (int)guest.Type);
        }
        Assets.Report(renderer, $"nobody comes who looks like {figure.Name}; databases/guests.xml needs a line such as "
            + $"<ClientViewConfig id=\"{figure.Name}\" type=\"{highest + 1}\" kind=\"Shopper\" viewRef=\"templates/people/{figure.Name}\"/>");
    }

    /// <summary>He is served by a tap on what he wishes for.</summary>
    Transform IFingerTarget.FingerPoint => WishView?.BubbleTransform.Value ?? Transform;

    public IReadOnlyReactiveValue<LookDirection> LookDirection => _lookDirection;

    /// <summary>Once, before the first frame of the view.</summary>
    public void BindClient(IClient client)
    {
        _client = client;
        WishView?.Bind(client);
        ThoughtView?.Bind(client);
        Animator?.Configure(client);
        if (Agent is { } agent)
            _subscriptions.Add(client.Velocity.CombineLatest(client.TimeScale, static (velocity, scale) => velocity * scale).Subscribe(speed => agent.MaxSpeed = speed));
    }

    /// <summary>An earlier callback that has not run yet is forgotten. It never runs within this call.</summary>
    public void Move(Vector3 target, Action? onArrived)
    {
        _onArrived = onArrived;
        Agent?.SetTarget(target);
    }

    /// <inheritdoc cref="NavigationAgent.Stop"/>
    public void StopMotion(bool arrive) => Agent?.Stop(arrive);

    /// <summary>Puts him there, where he does not walk until <see cref="ReleasePositionControl"/>.</summary>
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

    /// <summary>His place in a line; only the first shows his whole wish.</summary>
    public void SetQueueIndex(int index) => WishView?.SetQueueIndex(index);

    /// <summary>Not while somebody else shows his wish, such as his table.</summary>
    public void AllowSelfBubbles(bool isAllowed) => WishView?.AllowSelfBubbles(isAllowed);

    public void AnimateClick()
    {
        WishView?.PlayClickAnimation();
        OnWishClickHandled?.Invoke();
    }

    public void AnimateBubbleTimeout() => WishView?.PlayTimeoutAnimation();

    /// <summary>Ends when a sweet has flown to what he wants, wherever that goes meanwhile.</summary>
    public async Task GiveCandyAsync(CancellationToken token)
    {
        if (WishView is not { } wishes || !CoreHub.Core.IsAlive() || !CoreHub.ContextManager.IsAlive())
            return;
        var particles = CoreHub.ContextManager.Get<BurstParticlesController>();
        var candy = particles.CreateOperationWithNoPosition(new ParticleLaunchData(CurrencyTypeEnum.Candies, 0, 1), CandyDelay);
        candy.Flags |= ParticleLaunchOperationFlags.ScaledTime | ParticleLaunchOperationFlags.WorldParticle | ParticleLaunchOperationFlags.VibroMuted;
        using var following = wishes.CandyParticleTarget.Subscribe(target => candy.FlyingOptions = candy.FlyingOptions with { InvertedTarget = target });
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

    /// <summary>That of the first entry for a mood that has none.</summary>
    public float GetRecommendedVelocity(ClientMood mood)
    {
        foreach (var pair in VelocityByMood)
            if (pair.Mood == mood)
                return pair.Value;
        return VelocityByMood[0].Value;
    }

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
        if (CoreHub.Core.IsAlive())
            CoreHub.SoundController?.PlayUISound(UISoundType.MouseClick);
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
        if (agent.Velocity.Length() > SlowestTurningSpeed)
            SetLookDirection(agent.Velocity.X >= 0 ? Equipment.FacingSide.Right : Equipment.FacingSide.Left);
        if (_onArrived is not { } onArrived || !agent.IsTargetReached)
            return;
        _onArrived = null;
        onArrived.TryCatchCall();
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
}
