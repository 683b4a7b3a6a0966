using Engine;
using Game.Level;
using SVCore;

namespace Game.Progression;

/// <summary>For chests that are moved by an animator: it calls this when they touch the ground.</summary>
public sealed class ChestLandingEventTrigger : Behaviour
{
    public void Invoke() => CoreHub.ContextManager.Get<GameSessionContext>().Events.OnChestLanded.Invoke();
}
