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
        HangOver(target);
        return this;
    }

    public void Launch() => IsActive = true;

    public void Reset()
    {
        _trackedTransform = null;
        IsActive = false;
    }

    public void Update()
    {
        if (_trackedTransform.IsAlive())
            HangOver(_trackedTransform);
        else
            IsActive = false;
    }

    void HangOver(Transform target)
    {
        host.MoveInWorld(target.Position);
        host.MovedAside = 0;
        if (host.RoomAbove <= 0 || host.UiCamera is not { } camera)
            return;
        var place = host.Transform.Position;
        var highest = camera.ViewportToWorld(Vector3.One).Y - host.RoomAbove * host.Transform.WorldScale.Y;
        if (place.Y <= highest)
            return;
        host.MovedAside = (place.Y - highest) * host.Aside;
        host.Transform.Position = place with { X = place.X + host.MovedAside * host.AsideTo, Y = highest };
    }
}
