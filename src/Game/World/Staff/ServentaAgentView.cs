using System.Reactive.Disposables;
using Engine;
using Game.Equipment;
using Game.Startup;
using SVCore;

namespace Game.World;

/// <summary>The body of an agent in the restaurant. Walks where he is sent, and tells the game when he is there to be sent.</summary>
public sealed class ServentaAgentView : Behaviour
{
    static readonly Dictionary<AgentType, ServentaAgentView> _views = [];

    public AgentType Type;

    [Authored] float _defaultVelocity = 3;

    readonly ReactiveValue<FacingSide> _moveDirection = new();
    Action? _onArrived;
    Vector3 _target;
    float _velocity;

    static ServentaAgentView() => GameLoop.OnReset(_views.Clear);

    /// <summary>The one of each type that was enabled last.</summary>
    public static IReadOnlyDictionary<AgentType, ServentaAgentView> Views => _views;

    /// <summary>The side to which he went last.</summary>
    public IReadOnlyReactiveValue<FacingSide> MoveDirection => _moveDirection;

    public bool IsTargetReached => Vector3.Distance(Transform.Position, _target) < 0.001f;

    public float DefaultVelocity => _defaultVelocity;

    public IDisposable BindModel(AgentViewModel model) => Disposable.Empty;

    /// <summary>An earlier callback that has not run yet is forgotten.</summary>
    public void SetTarget(Vector3 position, Action? onArrived = null) => (_target, _onArrived) = (position, onArrived);

    public void SetPosition(Vector3 position) => Transform.Position = _target = position;

    /// <summary>He has arrived where he stands.</summary>
    public void Stop() => _target = Transform.Position;

    public void SetVelocity(float velocity) => _velocity = velocity;

    protected override void OnWake() => (_target, _velocity) = (Transform.Position, _defaultVelocity);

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

    static Events.GameEvents? Events => CoreHub.Core.IsAlive() && CoreHub.States is { } states ? states.Get<StartState>()?.Events : null;

    protected override void OnUpdate()
    {
        Walk(Time.Delta * _velocity);
        if (!IsTargetReached || _onArrived is not { } onArrived)
            return;
        _onArrived = null;
        onArrived();
    }

    void Walk(float step)
    {
        var way = _target - Transform.Position;
        if (step <= 0 || way == Vector3.Zero)
            return;
        if (way.X != 0)
            _moveDirection.Value = way.X > 0 ? FacingSide.Right : FacingSide.Left;
        Transform.Position = way.Length() <= step ? _target : Transform.Position + Vector3.Normalize(way) * step;
    }
}
