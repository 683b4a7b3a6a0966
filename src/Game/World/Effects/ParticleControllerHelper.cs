using Engine;
using SVCore;
using static Game.World.ParticleControllerContext;

namespace Game.World;

/// <summary>Lets hints fly along with a burst of icons.</summary>
public static class ParticleControllerHelper
{
    /// <summary>Lets a hint rise, fly to the target and vanish there.</summary>
    /// <param name="flyUpOffset">How far the hint rises, in units of the room.</param>
    /// <param name="operation">The burst for whose delay the hint waits, if there is a target.</param>
    /// <param name="startFlyCallback">Called when the hint leaves for the target, or at once when there is none.</param>
    public static void Launch(FloatingHint hint, Transform? target, Vector3 flyUpOffset, ParticleLaunchOperation operation,
        Action? startFlyCallback)
    {
        var rise = hint.Transform.Position + hint.WorldToScreenVector(flyUpOffset);
        if (!target.IsAlive())
        {
            startFlyCallback?.Invoke();
            hint.Transform.MoveTo(rise, RiseAloneSeconds).OnComplete(hint.Release);
            return;
        }
        hint.Transform.MoveTo(rise, RiseSeconds).SetDelay(operation.Delay).OnComplete(() =>
        {
            startFlyCallback?.Invoke();
            if (target.IsAlive())
                hint.Transform.MoveTo(hint.TransformToScreen(target), FlySeconds).OnComplete(hint.Release);
            else
                hint.Release();
        });
    }
}
