using Engine;

namespace Varnholt.Tools;

/// <summary>Fits boxes into each other by their width and height, as cameras need it.</summary>
public static class Bounds2DExtensions
{
    // Half of the greatest number: the depth does not limit anything.
    const float EndlessDepth = 1.7014117e38f;

    /// <summary>The largest box of that aspect inside this one, around the same centre.</summary>
    public static Bounds GetInner(this Bounds bounds, float aspect) =>
        WithHeight(bounds, MathF.Min(bounds.Size.Y, bounds.Size.X / aspect), aspect);

    /// <summary>The smallest box of that aspect around this one.</summary>
    public static Bounds GetOuter(this Bounds bounds, float aspect) =>
        WithHeight(bounds, MathF.Max(bounds.Size.Y, bounds.Size.X / aspect), aspect);

    /// <summary>
    /// Shrinks a box until it is no larger than the volume, keeping its aspect, and moves it inside. If it still
    /// sticks out by the tolerance, its right and top edges are the ones that fit.
    /// </summary>
    public static Bounds MakeInnerAndKeepAspect(this Bounds src, Bounds boundVolume, float eps = 1e-06f)
    {
        float width = src.Size.X, height = src.Size.Y;
        float aspect = width / height;
        if (width > boundVolume.Size.X + eps)
            (width, height) = (boundVolume.Size.X, boundVolume.Size.X / aspect);
        if (height > boundVolume.Size.Y + eps)
            (width, height) = (aspect * boundVolume.Size.Y, boundVolume.Size.Y);

        var extents = new Vector3(width * 0.5f, height * 0.5f, src.Extents.Z);
        var center = Vector3.Min(Vector3.Max(src.Center, boundVolume.Min + extents), boundVolume.Max - extents);
        return new Bounds(center with { Z = src.Center.Z }, extents);
    }

    /// <summary>The ground plan of a box in whole numbers: its depth becomes the height of the plan.</summary>
    public static BoundsInt ToBoundsInt(this Bounds bounds)
    {
        var corner = bounds.Min.ToRoundedVector3Int();
        var size = bounds.Size.ToRoundedVector3Int();
        return new BoundsInt(new Vector3Int(corner.X, corner.Z, 0), new Vector3Int(size.X, size.Z, 0));
    }

    static Bounds WithHeight(Bounds bounds, float height, float aspect) =>
        new(bounds.Center, new Vector3(height * aspect * 0.5f, height * 0.5f, EndlessDepth));
}
