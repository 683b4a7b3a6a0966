using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Events;
using Game.Level;
using SVCore;

namespace Game.World;

/// <summary>The body of an agent in the restaurant. Walks where he is sent, and tells the game when he is there to be sent.</summary>
public sealed class ServentaAgentView : Behaviour, IDisposable
{
    const float SlowestWalk = 0.1f;   // units a second; below it nobody turns
    const float SpeechHeight = 1.5f;  // units above the feet, without a point for it

    static readonly Dictionary<AgentType, ServentaAgentView> _views = [];

    public AgentType Type;

    public NavigationAgent Agent = null!;

    /// <summary>None for a body that nobody sees.</summary>
    public ServentaAgentAnimator? Animator;

    /// <summary>Beside his head, where his words begin.</summary>
    public Transform? SpeechSideAnchor;

    /// <summary>How long his work still takes.</summary>
    public TimerView? TimerView;

    public SpeechBubbleView? SpeechBubbleView;

    /// <summary>The sweets that he has to hand out; none over somebody who never has any.</summary>
    public CandyBubbleView? CandyBubbleView;

    readonly ReactiveValue<FacingSide> _moveDirection = new();
    Action? _onArrived;
    float _defaultVelocity = -1;

    static ServentaAgentView() => GameLoop.OnReset(_views.Clear);

    /// <summary>The one of each type that was enabled last.</summary>
    public static IReadOnlyDictionary<AgentType, ServentaAgentView> Views => _views;

    /// <summary>The side to which he walks, told in every frame of his way, or to which he went last.</summary>
    public IReadOnlyReactiveValue<FacingSide> MoveDirection => _moveDirection;

    public bool IsTargetReached => Agent.IsTargetReached;

    /// <summary>Units a second, as he came.</summary>
    public float DefaultVelocity => _defaultVelocity > 0 ? _defaultVelocity : _defaultVelocity = Agent.MaxSpeed;

    public Vector3 SpeechSidePosition => SpeechSideAnchor?.Position ?? Transform.Position + Transform.Up * SpeechHeight;

    /// <summary>Shows him as the model says, until another model comes.</summary>
    /// <returns>Ends what he says.</returns>
    public IDisposable BindModel(AgentViewModel model)
    {
        Animator?.Configure(model);
        TimerView?.Configure(model.Timer);
        CandyBubbleView?.Init();
        return SpeechBubbleView?.Bind(model) ?? Disposable.Empty;
    }

    /// <summary>An earlier callback that has not run yet is forgotten.</summary>
    public void SetTarget(Vector3 position, Action? onArrived = null)
    {
        Agent.SetTarget(position);
        _onArrived = onArrived;
    }

    public void SetPosition(Vector3 position)
    {
        Agent.SetPosition(position);
        Agent.SetTarget(position);
    }

    /// <summary>He has arrived where he stands.</summary>
    public void Stop() => Agent.SetTarget(Transform.Position);

    public void SetVelocity(float velocity) => Agent.MaxSpeed = velocity;

    protected override void OnEnable()
    {
        _views[Type] = this;
        Events?.OnAgentSpawned.Invoke(new(Type, this));
    }

    protected override void OnDisable()
    {
        if (CoreHub.IsQuitting)
            return;
        if (_views.GetValueOrDefault(Type) == this)
            _views.Remove(Type);
        Events?.OnAgentDestroyed.Invoke(new(Type, this));
    }

    protected override void OnDestroy() => Dispose();

    static GameEvents? Events => GameEvents.Running;

    protected override void OnUpdate()
    {
        if (IsTargetReached && _onArrived is { } onArrived)
        {
            _onArrived = null;
            onArrived();
        }
        var velocity = Agent.Velocity;
        if (velocity.LengthSquared() > SlowestWalk * SlowestWalk)
            _moveDirection.SetAndNotify(velocity.X < 0 ? FacingSide.Left : FacingSide.Right);
    }

    public void Dispose()
    {
        _moveDirection.Dispose();
        Animator?.Dispose();
    }
}
