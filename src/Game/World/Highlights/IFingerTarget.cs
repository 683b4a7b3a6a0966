using Engine;

namespace Game.World;

/// <summary>Is tapped somewhere else than where it stands.</summary>
public interface IFingerTarget
{
    Transform FingerPoint { get; }
}
