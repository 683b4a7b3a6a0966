using Engine;

namespace SVCore;

/// <summary>Keeps the hint over something in the world for as long as that exists.</summary>
public sealed class FTWorldPosition(FloatingHint host) : IFTBehaviour
{
    Transform? _trackedTransform;

    public bool IsActive { get; private set; }

    public bool IsBlockingRelease => IsActive;

    public FTWorldPosition LockTransform(Transform target)
    {
        _trackedTransform = target;
        host.MoveInWorld(target.Position);
        return this;
    }

    public void Launch() => IsActive = true;

    public void Reset() => (_trackedTransform, IsActive) = (null, false);

    public void Update()
    {
        if (_trackedTransform.IsAlive())
            host.MoveInWorld(_trackedTransform.Position);
        else
            IsActive = false;
    }
}
