using Engine;

namespace Game.World;

/// <summary>All counters of one currency. They count together, and things land at the one that came last.</summary>
public sealed class CompositeParticleTarget : IParticleTarget
{
    readonly List<IParticleTarget> _subTargets = [];
    int _captureCount;
    long _value;

    public bool IsCaptured => _captureCount > 0;

    public Transform? Transform => _subTargets.Count > 0 ? _subTargets[^1].Transform : null;

    /// <summary>A counter that comes while something flies counts with the others.</summary>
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

    /// <summary>As often as it is released again.</summary>
    public void Capture()
    {
        if (_captureCount++ == 0)
            foreach (var target in _subTargets)
                target.Capture();
    }

    public void Release()
    {
        if (_captureCount > 0 && --_captureCount == 0)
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
