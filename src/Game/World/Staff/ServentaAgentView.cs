using System.Linq;
using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Events;
using Game.Level;
using SVCore;

namespace Game.World;

/// <summary>Gives an agent a body in the room, which walks where he is sent.</summary>
public sealed class ServentaAgentView : Behaviour, ITappable, IDisposable
{
    const float SlowestWalk = 0.1f;    // units a second; who is slower does not turn
    const float SpeechHeight = 1.5f;   // units above the feet, when the body has no anchor for speech

    static readonly Dictionary<AgentType, ServentaAgentView> _views = [];

    public AgentType Type;

    public NavigationAgent Agent = null!;

    /// <summary>The animator of the figure. Null for a body that nobody sees.</summary>
    public ServentaAgentAnimator? Animator;

    /// <summary>The point beside the agent's head where his words begin.</summary>
    public Transform? SpeechSideAnchor;

    /// <summary>Shows how long the agent's work still takes.</summary>
    public TimerView? TimerView;

    public SpeechBubbleView? SpeechBubbleView;

    /// <summary>Shows the sweets that the agent has to hand out. Null for one who never has any.</summary>
    public CandyBubbleView? CandyBubbleView;

    readonly ReactiveValue<FacingSide> _moveDirection = new();
    Action? _onArrived;
    float _defaultVelocity = -1;

    static ServentaAgentView() => GameLoop.OnReset(_views.Clear);

    /// <summary>The body of each agent. When a type has two, it is the one that was enabled last.</summary>
    public static IReadOnlyDictionary<AgentType, ServentaAgentView> Views => _views;

    /// <summary>The side to which the agent walks or walked last. Subscribers hear of it in every frame of his way.</summary>
    public IReadOnlyReactiveValue<FacingSide> MoveDirection => _moveDirection;

    /// <summary>True for the administrator, who stands for her desk: a guest who walks past in front of her needs no tap.</summary>
    bool ITappable.TakesTaps => Type == AgentType.Admin;

    public bool IsTargetReached => Agent.IsTargetReached;

    /// <summary>The speed that the body has in the room's template, in units a second.</summary>
    public float DefaultVelocity
    {
        get
        {
            if (_defaultVelocity <= 0)
                _defaultVelocity = Agent.MaxSpeed;
            return _defaultVelocity;
        }
    }

    public Vector3 SpeechSidePosition => SpeechSideAnchor?.Position ?? Transform.Position + Transform.Up * SpeechHeight;

    /// <summary>Takes a tap on the administrator for one on her desk. The waiter has no place of his own.</summary>
    public bool HearTap()
    {
        if (Type != AgentType.Admin)
            return false;
        GetInParents<RestaurantView>()?.Placements.OfType<ReceptionViewPlacement>().FirstOrDefault()?.View.Value?.Tap();
        return true;
    }

    /// <summary>Lets the body show what a model says, until another model comes.</summary>
    /// <returns>Disposing this ends the agent's speech bubbles.</returns>
    public IDisposable BindModel(AgentViewModel model)
    {
        Animator?.Configure(model);
        TimerView?.Configure(model.Timer);
        CandyBubbleView?.Init();
        return SpeechBubbleView?.Bind(model) ?? Disposable.Empty;
    }

    /// <summary>Sends the agent somewhere. If he was on another way, that one's callback is forgotten.</summary>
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

    /// <summary>Ends the agent's way where he stands. This counts as having arrived.</summary>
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
        if (IsTargetReached)
            TellArrival();
        var velocity = Agent.Velocity;
        if (velocity.LengthSquared() > SlowestWalk * SlowestWalk)
            _moveDirection.SetAndNotify(velocity.X < 0 ? FacingSide.Left : FacingSide.Right);
    }

    void TellArrival()
    {
        var onArrived = _onArrived;
        _onArrived = null;
        onArrived?.Invoke();
    }

    public void Dispose()
    {
        _moveDirection.Dispose();
        Animator?.Dispose();
    }
}
