using Engine;

namespace Game.World;

/// <summary>Something that is tapped elsewhere than where it stands.</summary>
public interface IFingerTarget
{
    /// <summary>Where a lesson points its finger.</summary>
    Transform FingerPoint { get; }
}
