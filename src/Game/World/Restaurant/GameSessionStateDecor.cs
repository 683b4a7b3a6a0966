using Engine;
using Game.Level;

namespace Game.World;

/// <summary>Something that is only there while a level is played, or only while nobody plays.</summary>
public sealed class GameSessionStateDecor : Behaviour
{
    public SessionState EnabledState;

    /// <summary>Seconds.</summary>
    public float CheckPeriod = 1;

    IDisposable? _subscription;

    // Not a hook of the frame: the object has to come back after it was switched off.
    protected override void OnWake()
    {
        var nextCheck = 0.0;
        _subscription = FrameStreams.EveryUpdate.Subscribe(_ =>
        {
            if (Time.Now < nextCheck)
                return;
            nextCheck = Time.Now + CheckPeriod;
            SceneObject.SetActive((GameSessionContext.Running?.State ?? SessionState.Undefined) == EnabledState);
        });
    }

    protected override void OnDestroy() => _subscription?.Dispose();
}
