using Engine;

namespace Game.World;

/// <summary>Holds all counters of one currency. They count together, and icons land at the one that came last.</summary>
public sealed class CompositeParticleTarget : IParticleTarget
{
    readonly List<IParticleTarget> _subTargets = [];
    int _captureCount;
    long _value;

    public bool IsCaptured => _captureCount > 0;

    public Transform? Transform => _subTargets.Count > 0 ? _subTargets[^1].Transform : null;

    /// <summary>Adds a counter. When icons are in the air it counts them with the others.</summary>
    public void Register(IParticleTarget subTarget)
    {
        if (_subTargets.Contains(subTarget))
            return;
        _subTargets.Add(subTarget);
        if (IsCaptured)
            subTarget.Capture();
        else
            subTarget.Release();
        subTarget.SetValueInstant(_value);
    }

    public void Deregister(IParticleTarget subTarget)
    {
        if (_subTargets.Remove(subTarget))
            subTarget.Release();
    }

    /// <summary>Captures all counters, until this was released as often as it was captured.</summary>
    public void Capture()
    {
        _captureCount++;
        if (_captureCount > 1)
            return;
        foreach (var target in _subTargets)
            target.Capture();
    }

    public void Release()
    {
        if (_captureCount == 0)
            return;
        _captureCount--;
        if (_captureCount > 0)
            return;
        foreach (var target in _subTargets)
            target.Release();
    }

    public void SetValue(long value)
    {
        _value = value;
        foreach (var target in _subTargets)
            target.SetValue(value);
    }

    public void SetValueInstant(long value)
    {
        _value = value;
        foreach (var target in _subTargets)
            target.SetValueInstant(value);
    }

    public void HandleFirstParticle()
    {
        foreach (var target in _subTargets)
            target.HandleFirstParticle();
    }
}
