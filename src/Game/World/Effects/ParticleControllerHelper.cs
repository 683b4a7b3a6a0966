using Engine;
using SVCore;
using static Game.World.ParticleControllerContext;

namespace Game.World;

/// <summary>For hints that fly along with a burst.</summary>
public static class ParticleControllerHelper
{
    /// <summary>Lets the hint rise, fly to the target and go.</summary>
    /// <param name="flyUpOffset">How far it rises, in the world.</param>
    /// <param name="operation">The burst, which it waits for when it has somewhere to fly to.</param>
    /// <param name="startFlyCallback">Called once it leaves for the target; without one, at once.</param>
    public static void Launch(FloatingHint hint, Transform? target, Vector3 flyUpOffset, ParticleLaunchOperation operation, Action? startFlyCallback)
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
