using Engine;

namespace Game.Ui;

/// <summary>Tells when an object is shown and hidden. An object that is hidden before its delay is over was never shown.</summary>
public sealed class ActivationEventTrigger : Behaviour
{
    /// <summary>Frames between showing the object and telling it.</summary>
    public int FramesThrottle;

    public Signal OnEnableEvent = new(), OnDisableEvent = new();

    int _frames;
    bool _hasFired;

    protected override void OnEnable()
    {
        _frames = 0;
        _hasFired = false;
        if (FramesThrottle < 1)
            Fire();
    }

    protected override void OnUpdate()
    {
        if (!_hasFired && ++_frames == FramesThrottle)
            Fire();
    }

    protected override void OnDisable()
    {
        if (_hasFired)
            OnDisableEvent.Invoke();
    }

    void Fire()
    {
        _hasFired = true;
        OnEnableEvent.Invoke();
    }
}
