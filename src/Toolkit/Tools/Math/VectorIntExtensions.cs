/*
 * Rearranges, replaces, moves, scales and converts whole-number vectors part by part. The methods
 * keep no state and return their result, so the caller's vector stays as it was. Where a part is
 * missing they put a plain 0, with no other value to choose. WeightedMagnitude has no sum of its
 * own: it casts to the float vector and lets VectorExtensions do the work. Rotation, InverseLerp
 * and IsZero have no whole-number form here.
 */
using Engine;

namespace Varnholt.Tools;

/// <summary>Offers for vectors of whole numbers what <see cref="VectorExtensions"/> has for the others.</summary>
public static class VectorIntExtensions
{
    /// <summary>
    /// The part that is not named is dropped: (1, 2, 3) gives (1, 2), and the 3 is lost.
    /// </summary>
    public static Vector2Int GetXY(this Vector3Int v) => new(v.X, v.Y);
    public static Vector2Int GetXZ(this Vector3Int v) => new(v.X, v.Z);
    public static Vector2Int GetYX(this Vector3Int v) => new(v.Y, v.X);
    public static Vector2Int GetYZ(this Vector3Int v) => new(v.Y, v.Z);
    public static Vector2Int GetZX(this Vector3Int v) => new(v.Z, v.X);
    public static Vector2Int GetZY(this Vector3Int v) => new(v.Z, v.Y);

    /// <summary>
    /// The named order is the vector's own, so the result equals v.
    /// </summary>
    public static Vector3Int GetXYZ(this Vector3Int v) => new(v.X, v.Y, v.Z);
    public static Vector3Int GetXZY(this Vector3Int v) => new(v.X, v.Z, v.Y);
    public static Vector3Int GetYXZ(this Vector3Int v) => new(v.Y, v.X, v.Z);
    /// <summary>
    /// (1, 2, 3) becomes (2, 3, 1), and GetZXY turns that back into (1, 2, 3).
    /// </summary>
    public static Vector3Int GetYZX(this Vector3Int v) => new(v.Y, v.Z, v.X);
    public static Vector3Int GetZXY(this Vector3Int v) => new(v.Z, v.X, v.Y);
    public static Vector3Int GetZYX(this Vector3Int v) => new(v.Z, v.Y, v.X);

    public static Vector3Int Get0XY(this Vector2Int v) => new(0, v.X, v.Y);
    public static Vector3Int Get0YX(this Vector2Int v) => new(0, v.Y, v.X);
    /// <summary>
    /// The second part lands in Z: (5, 7) becomes (5, 0, 7).
    /// </summary>
    public static Vector3Int GetX0Y(this Vector2Int v) => new(v.X, 0, v.Y);
    public static Vector3Int GetXY0(this Vector2Int v) => new(v.X, v.Y, 0);
    public static Vector3Int GetY0X(this Vector2Int v) => new(v.Y, 0, v.X);
    public static Vector3Int GetYX0(this Vector2Int v) => new(v.Y, v.X, 0);

    public static Vector2Int WithX(this Vector2Int v, int value) => v with { X = value };
    public static Vector2Int WithY(this Vector2Int v, int value) => v with { Y = value };
    public static Vector3Int WithX(this Vector3Int v, int value) => v with { X = value };
    public static Vector3Int WithY(this Vector3Int v, int value) => v with { Y = value };
    public static Vector3Int WithZ(this Vector3Int v, int value) => v with { Z = value };

    public static Vector3Int WithXY(this Vector3Int v, int x, int y) => v with { X = x, Y = y };
    public static Vector3Int WithXZ(this Vector3Int v, int x, int z) => v with { X = x, Z = z };
    public static Vector3Int WithYZ(this Vector3Int v, int y, int z) => v with { Y = y, Z = z };

    public static Vector3Int WithXY(this Vector3Int v, Vector2Int source) => v with { X = source.X, Y = source.Y };
    public static Vector3Int WithXZ(this Vector3Int v, Vector2Int source) => v with { X = source.X, Z = source.Y };
    public static Vector3Int WithYX(this Vector3Int v, Vector2Int source) => v with { Y = source.X, X = source.Y };
    public static Vector3Int WithYZ(this Vector3Int v, Vector2Int source) => v with { Y = source.X, Z = source.Y };
    /// <summary>
    /// Mind the crossing: (1, 2, 3) with source (8, 9) becomes (9, 2, 8), because the source's X
    /// goes to Z.
    /// </summary>
    public static Vector3Int WithZX(this Vector3Int v, Vector2Int source) => v with { Z = source.X, X = source.Y };
    public static Vector3Int WithZY(this Vector3Int v, Vector2Int source) => v with { Z = source.X, Y = source.Y };

    public static Vector3Int AddX(this Vector3Int v, int value) => v with { X = v.X + value };
    public static Vector3Int AddY(this Vector3Int v, int value) => v with { Y = v.Y + value };
    public static Vector3Int AddZ(this Vector3Int v, int value) => v with { Z = v.Z + value };

    /// <summary>
    /// The factor is whole, so a part can grow, change its sign or become 0, but not shrink to a
    /// fraction.
    /// </summary>
    public static Vector3Int ScaleX(this Vector3Int v, int factor) => v with { X = v.X * factor };
    public static Vector3Int ScaleY(this Vector3Int v, int factor) => v with { Y = v.Y * factor };
    public static Vector3Int ScaleZ(this Vector3Int v, int factor) => v with { Z = v.Z * factor };
    public static Vector3Int ScaleXY(this Vector3Int v, int x, int y) => v with { X = v.X * x, Y = v.Y * y };
    public static Vector3Int ScaleXZ(this Vector3Int v, int x, int z) => v with { X = v.X * x, Z = v.Z * z };
    public static Vector3Int ScaleYZ(this Vector3Int v, int y, int z) => v with { Y = v.Y * y, Z = v.Z * z };
    public static Vector3Int ScaleXYZ(this Vector3Int v, int x, int y, int z) => new(v.X * x, v.Y * y, v.Z * z);

    public static Vector2Int Abs(this Vector2Int v) => new(Mathi.Abs(v.X), Mathi.Abs(v.Y));

    public static Vector3Int Abs(this Vector3Int v) => new(Mathi.Abs(v.X), Mathi.Abs(v.Y), Mathi.Abs(v.Z));

    /// <summary>The sign of each part: 1 or -1, and 1 for zero.</summary>
    public static Vector2Int Sign(this Vector2Int v) => new(Mathi.Sign(v.X), Mathi.Sign(v.Y));

    /// <summary>The sign of each part: 1 or -1, and 1 for zero.</summary>
    public static Vector3Int Sign(this Vector3Int v) => new(Mathi.Sign(v.X), Mathi.Sign(v.Y), Mathi.Sign(v.Z));

    public static Vector2Int ToVector2Int(this Vector3Int v) => new(v.X, v.Y);

    /// <summary>
    /// With the default z the result is the same as that of GetXY0.
    /// </summary>
    public static Vector3Int ToVector3Int(this Vector2Int v, int z = 0) => new(v.X, v.Y, z);

    /// <summary>
    /// The conversion is implicit. A float holds each whole number exactly only up to 16777216 in
    /// size; larger parts may be rounded.
    /// </summary>
    public static Vector3 ToVector3(this Vector3Int v) => v;

    /// <summary>
    /// The cast selects the float method. An extension call does not convert its receiver this way,
    /// so without the cast the method would call itself without end.
    /// </summary>
    public static float WeightedMagnitude(this Vector2Int v, float xWeight, float yWeight) =>
        ((Vector2)v).WeightedMagnitude(xWeight, yWeight);

    /// <summary>
    /// (1, 2, 2) with weights 2, 1 and 0 becomes (2, 2, 0), whose length is the root of 8, about
    /// 2.83.
    /// </summary>
    public static float WeightedMagnitude(this Vector3Int v, float xWeight, float yWeight, float zWeight) =>
        ((Vector3)v).WeightedMagnitude(xWeight, yWeight, zWeight);
}
