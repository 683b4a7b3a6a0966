using Engine;
using Game.Level;

namespace Game.World;

/// <summary>Shows its object only while a level is played, or only while nobody plays.</summary>
public sealed class GameSessionStateDecor : Behaviour
{
    public SessionState EnabledState;

    /// <summary>How often the state is looked at, in seconds.</summary>
    public float CheckPeriod = 1;

    IDisposable? _subscription;

    double _nextCheck;

    // OnUpdate is not called while the object is switched off, and it has to come back.
    protected override void OnWake() => _subscription = FrameStreams.EveryUpdate.Subscribe(_ => Check());

    void Check()
    {
        if (Time.Now < _nextCheck)
            return;
        _nextCheck = Time.Now + CheckPeriod;
        var state = GameSessionContext.Running?.State ?? SessionState.Undefined;
        SceneObject.SetActive(state == EnabledState);
    }

    protected override void OnDestroy() => _subscription?.Dispose();
}
