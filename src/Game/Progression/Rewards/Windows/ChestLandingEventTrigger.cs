using Engine;
using Game.Level;
using SVCore;

namespace Game.Progression;

/// <summary>Tells the game that a chest touches the ground, when the animator that moves it says so.</summary>
public sealed class ChestLandingEventTrigger : Behaviour
{
    [InjectMark] readonly GameEvents _events = null!;

    public void Invoke() => _events.OnChestLanded.Invoke();
}
