using System.Threading;
using Engine;
using Varnholt.Tools.ActionExtensions;

namespace Game.Clients;

/// <summary>The body of a guest in the restaurant: walks, looks somewhere, and hears taps. Knows no rules of the game.</summary>
public sealed class ClientView : Behaviour
{
    [Authored] float _size = 0.3f;   // of the footprint, in world units

    /// <summary>How fast he walks in which mood.</summary>
    public MoodFloatPair[] VelocityByMood = [new(ClientMood.Neutral, 1)];

    readonly ReactiveValue<LookDirection> _lookDirection = new();
    IClient? _client;
    Action? _onArrived;
    Vector3 _target;
    bool _isPlaced, _isStopped, _wasSeen;

    /// <summary>A tap on the wish, with the guest's id.</summary>
    public event Action<string?>? OnClick;

    /// <summary>Once, when the guest can be seen first, or goes without ever having been seen.</summary>
    public event Action? OnAfterSpawnScreenReached;

    public float Size => _size;

    public IReadOnlyReactiveValue<LookDirection> LookDirection => _lookDirection;

    public void BindClient(IClient client) => _client = client;

    /// <summary>An earlier callback that has not run yet is forgotten.</summary>
    public void Move(Vector3 target, Action? onArrived) => (_target, _onArrived, _isStopped) = (target, onArrived, false);

    public void StopMotion(bool isStopped) => _isStopped = isStopped;

    public void OverridePosition(Vector3 position)
    {
        _isPlaced = true;
        Transform.Position = position;
    }

    public void ReleasePositionControl() => _isPlaced = false;

    public void SetLookDirection(LookDirection direction) => _lookDirection.Value = direction;

    public void SetQueueIndex(int index) { }

    public void AllowSelfBubbles(bool isAllowed) { }

    public void AnimateClick() { }

    public void AnimateBubbleTimeout() { }

    public Task GiveCandyAsync(CancellationToken token) => Task.CompletedTask;

    public void FadeOut(Action onDone) => onDone();

    /// <summary>That of the first entry for a mood that has none.</summary>
    public float GetRecommendedVelocity(ClientMood mood)
    {
        foreach (var pair in VelocityByMood)
            if (pair.Mood == mood)
                return pair.Value;
        return VelocityByMood[0].Value;
    }

    public void ProcessClick() => OnClick?.Invoke(_client?.Id);

    protected override void OnWake() => _target = Transform.Position;

    protected override void OnUpdate()
    {
        TellSeen();
        if (!_isPlaced && !_isStopped)
            Walk(Time.Delta);
        if (_isPlaced || _onArrived is not { } onArrived || Transform.Position != _target)
            return;
        _onArrived = null;
        onArrived.TryCatchCall();
    }

    protected override void OnDestroy() => TellSeen();

    void Walk(float seconds)
    {
        var (way, step) = (_target - Transform.Position, seconds * (_client == null ? 0 : _client.Velocity.Value * _client.TimeScale.Value));
        if (step <= 0 || way == Vector3.Zero)
            return;
        if (way.X != 0)
            SetLookDirection(way.X > 0 ? Equipment.FacingSide.Right : Equipment.FacingSide.Left);
        Transform.Position = way.Length() <= step ? _target : Transform.Position + Vector3.Normalize(way) * step;
    }

    void TellSeen()
    {
        if (_wasSeen)
            return;
        _wasSeen = true;
        OnAfterSpawnScreenReached.TryCatchCall();
        OnAfterSpawnScreenReached = null;
    }
}
