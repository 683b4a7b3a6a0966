using Engine;

namespace Game.World;

/// <summary>Something that is not tapped where it stands, such as a guest, who is tapped at his bubble.</summary>
public interface IFingerTarget
{
    /// <summary>Where a lesson points its finger.</summary>
    Transform FingerPoint { get; }
}
