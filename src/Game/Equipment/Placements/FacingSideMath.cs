using Engine;

namespace Game.Equipment;

/// <summary>Finds out to which side something looks.</summary>
public static class FacingSideMath
{
    const float ShortestDirection = 0.00001f;

    public static FacingSide FromDirection(Vector3 direction) => direction.X > 0 ? FacingSide.Right : FacingSide.Left;

    /// <summary>Tells where an object looks. A mirrored one looks to the left.</summary>
    public static FacingSide FromTransform(Transform transform) => FromDirection(Normalize(Vector3.UnitX * transform.WorldScale));

    public static FacingSide Opposite(this FacingSide side) => side == FacingSide.Left ? FacingSide.Right : FacingSide.Left;

    /// <summary>Finds the direction of a line that starts at a transform. Zero when it leads nowhere.</summary>
    public static Vector3 LineDirection(this Transform start) => Normalize(start.Right * start.WorldScale);

    /// <summary>Gives a way the length 1. Zero when it leads nowhere.</summary>
    internal static Vector3 Normalize(Vector3 direction) =>
        direction.Length() > ShortestDirection ? Vector3.Normalize(direction) : Vector3.Zero;
}
