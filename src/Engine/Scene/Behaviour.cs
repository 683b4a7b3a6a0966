using System.Collections;

namespace Engine;

/// <summary>
/// A component that takes part in the frame while its object is active and it is enabled.
/// Override only the hooks that you need: the others cost nothing.
/// </summary>
public abstract class Behaviour : Component
{
    [Authored] bool _enabled = true;
    bool _isRunning;

    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            if (IsAwake && !IsEnding)
                SetRunning(value && SceneObject.IsToldActive);
        }
    }

    /// <summary>Whether the component is enabled, on an object that is active in the scene.</summary>
    public bool IsActiveAndEnabled => _isRunning;

    internal bool HasStarted { get; set; }

    protected internal virtual void OnEnable() { }

    /// <summary>Called once, before the first update.</summary>
    protected internal virtual void OnStart() { }

    protected internal virtual void OnFixedUpdate() { }

    protected internal virtual void OnUpdate() { }

    /// <summary>Called after all updates of the frame.</summary>
    protected internal virtual void OnLateUpdate() { }

    /// <summary>Called when the component or its object is switched off, also before the object is destroyed.</summary>
    protected internal virtual void OnDisable() { }

    /// <summary>
    /// Runs a method that yields step by step, one step a frame, the first at once. It ends with this object.
    /// It may yield null (next frame), a <see cref="Pause"/>, another routine or a method that yields.
    /// </summary>
    public Routine Run(IEnumerator steps) => Routines.Start(this, steps);

    public void StopRoutines() => Routines.StopAll(this);

    internal override void BecomeActive()
    {
        base.BecomeActive();
        // Waking may have switched the object or this component off again, or destroyed it.
        if (_enabled && !IsEnding && SceneObject.IsActive)
            SetRunning(true);
    }

    internal override void BecomeInactive()
    {
        SetRunning(false);
        Routines.StopAll(this);
    }

    void SetRunning(bool run)
    {
        if (_isRunning == run)
            return;
        _isRunning = run;
        if (run)
        {
            Behaviours.Add(this);
            Guarded.Call(this, static b => b.OnEnable());
        }
        else
        {
            Behaviours.Remove(this);
            Guarded.Call(this, static b => b.OnDisable());
        }
    }
}
