namespace Engine;

/// <summary>Where a sound comes from, in world units.</summary>
public readonly record struct SoundAttributes3D(Vector3 Position, Vector3 Velocity, Vector3 Forward, Vector3 Up)
{
    public SoundAttributes3D(Vector3 position) : this(position, Vector3.Zero, Vector3.UnitZ, Vector3.UnitY)
    {
    }
}
