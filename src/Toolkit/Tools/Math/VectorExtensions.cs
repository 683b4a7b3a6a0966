/*
 * Rearranges, replaces, scales, measures, rotates and converts float vectors. The methods keep no
 * state and hand back their result, so a call whose result is dropped has no effect on the
 * caller's vector. Some lean on others: RotateDegrees converts its angle and calls RotateRadians,
 * and both WeightedMagnitude methods take their root through Length. VectorIntExtensions casts its
 * vectors and calls WeightedMagnitude here, so a change to that sum reaches whole-number vectors
 * too.
 */
using Engine;

namespace Varnholt.Tools;

/// <summary>
/// Chooses, replaces, moves and scales parts of vectors by name: GetXZ takes x and z, WithZX puts the
/// source's x into z and its y into x, and a 0 in a name stands for a part that the source does not have.
/// </summary>
public static class VectorExtensions
{
    /// <summary>
    /// Pi / 180, rounded to float; RadiansToDegrees is 180 / pi.
    /// </summary>
    const float DegreesToRadians = 0.017453292f;
    const float RadiansToDegrees = 57.29578f;

    // Vectors this near are equal.
    const float SameSquared = 9.9999994e-11f;

    public static Vector2 GetXY(this Vector3 v) => new(v.X, v.Y);
    public static Vector2 GetXZ(this Vector3 v) => new(v.X, v.Z);
    public static Vector2 GetYX(this Vector3 v) => new(v.Y, v.X);
    public static Vector2 GetYZ(this Vector3 v) => new(v.Y, v.Z);
    /// <summary>
    /// The order of the name decides the order of the result: (1, 2, 3) gives (3, 1), while GetXZ
    /// gives (1, 3).
    /// </summary>
    public static Vector2 GetZX(this Vector3 v) => new(v.Z, v.X);
    public static Vector2 GetZY(this Vector3 v) => new(v.Z, v.Y);

    /// <summary>
    /// Swapping two parts, as here and in GetYXZ and GetZYX, undoes itself when done twice. GetYZX
    /// and GetZXY move all three parts and undo each other.
    /// </summary>
    public static Vector3 GetXZY(this Vector3 v) => new(v.X, v.Z, v.Y);
    public static Vector3 GetYXZ(this Vector3 v) => new(v.Y, v.X, v.Z);
    public static Vector3 GetYZX(this Vector3 v) => new(v.Y, v.Z, v.X);
    public static Vector3 GetZXY(this Vector3 v) => new(v.Z, v.X, v.Y);
    public static Vector3 GetZYX(this Vector3 v) => new(v.Z, v.Y, v.X);

    public static Vector2 GetYX(this Vector2 v) => new(v.Y, v.X);
    public static Vector3 Get0XY(this Vector2 v, float zeroValue = 0) => new(zeroValue, v.X, v.Y);
    public static Vector3 Get0YX(this Vector2 v, float zeroValue = 0) => new(zeroValue, v.Y, v.X);
    /// <summary>
    /// Lays a flat point into the XZ plane, with zeroValue as its Y: (5, 7) with zeroValue 2
    /// becomes (5, 2, 7). GetXZ takes the two parts out again.
    /// </summary>
    public static Vector3 GetX0Y(this Vector2 v, float zeroValue = 0) => new(v.X, zeroValue, v.Y);
    public static Vector3 GetXY0(this Vector2 v, float zeroValue = 0) => new(v.X, v.Y, zeroValue);
    public static Vector3 GetY0X(this Vector2 v, float zeroValue = 0) => new(v.Y, zeroValue, v.X);
    public static Vector3 GetYX0(this Vector2 v, float zeroValue = 0) => new(v.Y, v.X, zeroValue);

    public static Vector2 WithX(this Vector2 v, float value) => v with { X = value };
    public static Vector2 WithY(this Vector2 v, float value) => v with { Y = value };
    public static Vector3 WithX(this Vector3 v, float value) => v with { X = value };
    public static Vector3 WithY(this Vector3 v, float value) => v with { Y = value };
    public static Vector3 WithZ(this Vector3 v, float value) => v with { Z = value };

    public static Vector3 WithXY(this Vector3 v, float x, float y) => v with { X = x, Y = y };
    public static Vector3 WithXZ(this Vector3 v, float x, float z) => v with { X = x, Z = z };
    public static Vector3 WithYZ(this Vector3 v, float y, float z) => v with { Y = y, Z = z };

    public static Vector3 WithXY(this Vector3 v, Vector2 source) => v with { X = source.X, Y = source.Y };
    public static Vector3 WithXZ(this Vector3 v, Vector2 source) => v with { X = source.X, Z = source.Y };
    /// <summary>
    /// The source's parts go where the name says, first X and then Y: (1, 2, 3) with source (8, 9)
    /// becomes (9, 8, 3), where WithXY gives (8, 9, 3).
    /// </summary>
    public static Vector3 WithYX(this Vector3 v, Vector2 source) => v with { Y = source.X, X = source.Y };
    public static Vector3 WithYZ(this Vector3 v, Vector2 source) => v with { Y = source.X, Z = source.Y };
    public static Vector3 WithZX(this Vector3 v, Vector2 source) => v with { Z = source.X, X = source.Y };
    public static Vector3 WithZY(this Vector3 v, Vector2 source) => v with { Z = source.X, Y = source.Y };

    public static Vector2 AddX(this Vector2 v, float value) => v with { X = v.X + value };
    public static Vector2 AddY(this Vector2 v, float value) => v with { Y = v.Y + value };
    public static Vector3 AddX(this Vector3 v, float value) => v with { X = v.X + value };
    public static Vector3 AddY(this Vector3 v, float value) => v with { Y = v.Y + value };
    public static Vector3 AddZ(this Vector3 v, float value) => v with { Z = v.Z + value };

    public static Vector2 ScaleX(this Vector2 v, float factor) => v with { X = v.X * factor };
    public static Vector2 ScaleY(this Vector2 v, float factor) => v with { Y = v.Y * factor };
    public static Vector2 ScaleXY(this Vector2 v, float x, float y) => new(v.X * x, v.Y * y);
    /// <summary>
    /// Multiplies part by part, so (2, 3) with factors (4, 5) gives (8, 15); it is not a dot
    /// product.
    /// </summary>
    public static Vector2 ScaleXY(this Vector2 v, Vector2 factors) => v * factors;
    public static Vector3 ScaleX(this Vector3 v, float factor) => v with { X = v.X * factor };
    public static Vector3 ScaleY(this Vector3 v, float factor) => v with { Y = v.Y * factor };
    public static Vector3 ScaleZ(this Vector3 v, float factor) => v with { Z = v.Z * factor };
    public static Vector3 ScaleXY(this Vector3 v, float x, float y) => v with { X = v.X * x, Y = v.Y * y };
    public static Vector3 ScaleXZ(this Vector3 v, float x, float z) => v with { X = v.X * x, Z = v.Z * z };
    public static Vector3 ScaleYZ(this Vector3 v, float y, float z) => v with { Y = v.Y * y, Z = v.Z * z };
    public static Vector3 ScaleXYZ(this Vector3 v, float x, float y, float z) => new(v.X * x, v.Y * y, v.Z * z);
    public static Vector3 ScaleXYZ(this Vector3 v, Vector3 factors) => v * factors;

    public static Vector2 Abs(this Vector2 v) => Vector2.Abs(v);

    public static Vector3 Abs(this Vector3 v) => Vector3.Abs(v);

    /// <summary>The vector with one divided by each of its parts.</summary>
    public static Vector3 Inverse(this Vector3 v) => Vector3.One / v;

    /// <summary>How far along the way from start to end the point lies: 0 at the start, 1 at the end, and beyond.</summary>
    public static float InverseLerp(this Vector2 point, Vector2 startPoint, Vector2 endPoint)
    {
        // Start and end must differ: if they are equal, the division below is 0 / 0 and the result
        // is NaN.
        var way = endPoint - startPoint;
        // The dot product measures the point along the way, so its distance to the side does not
        // count. From (0, 0) to (10, 0), the point (4, 3) gives 40 / 100 = 0.4.
        return Vector2.Dot(way, point - startPoint) / way.LengthSquared();
    }

    /// <summary>How far along the way from start to end the point lies: 0 at the start, 1 at the end, and beyond.</summary>
    public static float InverseLerp(this Vector3 point, Vector3 startPoint, Vector3 endPoint)
    {
        var way = endPoint - startPoint;
        // Not limited to 0 and 1: from (1, 0, 0) to (1, 4, 0), the point (3, 6, 0) gives 24 / 16 =
        // 1.5. Equal ends give NaN, as in two dimensions.
        return Vector3.Dot(way, point - startPoint) / way.LengthSquared();
    }

    /// <summary>
    /// Compares squares and so needs no root. The limit is a squared length too: about 1e-10 stands
    /// for a length of about 0.00001.
    /// </summary>
    public static bool IsZero(this Vector2 v) => v.LengthSquared() < SameSquared;

    public static bool IsZero(this Vector3 v) => v.LengthSquared() < SameSquared;

    /// <summary>
    /// Here the limit itself still counts as zero, so an eps of 0 accepts the exact zero vector.
    /// Because eps is squared, its sign does not matter.
    /// </summary>
    public static bool IsZero(this Vector2 v, float eps) => v.LengthSquared() <= eps * eps;

    public static bool IsZero(this Vector3 v, float eps) => v.LengthSquared() <= eps * eps;

    public static float Min(this Vector2 v) => MathF.Min(v.X, v.Y);

    public static float Min(this Vector3 v) => MathF.Min(v.X, MathF.Min(v.Y, v.Z));

    /// <summary>
    /// Compares signed values, not sizes: (-5, 2) gives 2. Call Abs first to get the greatest size.
    /// </summary>
    public static float Max(this Vector2 v) => MathF.Max(v.X, v.Y);

    public static float Max(this Vector3 v) => MathF.Max(v.X, MathF.Max(v.Y, v.Z));

    /// <summary>The angle in degrees from the right, anticlockwise: 0 up to 360.</summary>
    public static float ToAngle(this Vector2 v)
    {
        // Atan2 gives -180 to 180 degrees, and the next line lifts the negative half by a full
        // turn: (0, -1) gives -90 and then 270. The zero vector gives 0.
        float degrees = MathF.Atan2(v.Y, v.X) * RadiansToDegrees;
        return degrees < 0 ? degrees + 360 : degrees;
    }

    public static Vector2 RotateRadians(this Vector2 v, float radians)
    {
        // No turn returns the vector exactly as it came and skips the sine and cosine.
        if (radians == 0)
            return v;
        var (sin, cos) = MathF.SinCos(radians);
        // Turns anticlockwise for positive angles, with X to the right and Y up, and keeps the
        // length apart from rounding. A quarter turn takes (2, 1) to about (-1, 2).
        return new Vector2(cos * v.X - sin * v.Y, sin * v.X + cos * v.Y);
    }

    public static Vector2 RotateDegrees(this Vector2 v, float degrees) => v.RotateRadians(degrees * DegreesToRadians);

    public static Vector2 FromRadianToVector2(this float angle) => MathTools.RadianToVector2(angle);

    public static Vector2 FromDegreeToVector2(this float angle) => MathTools.DegreeToVector2(angle);

    public static Vector2 ToVector2(this float number) => new(number);

    public static Vector3 ToVector3(this float number) => new(number);

    public static Vector3 ToVector3(this Vector2 v, float z = 0) => new(v, z);

    /// <summary>The vector without the fractions.</summary>
    public static Vector3Int ToVector3Int(this Vector3 v) => new((int)v.X, (int)v.Y, (int)v.Z);

    /// <summary>
    /// Goes to the nearest whole number, where ToVector3Int cuts towards 0: -1.7 becomes -2 here
    /// and -1 there.
    /// </summary>
    public static Vector3Int ToRoundedVector3Int(this Vector3 v) => new(v.X.RoundToInt(), v.Y.RoundToInt(), v.Z.RoundToInt());

    /// <summary>
    /// The weights act on the parts before they are squared: (3, 2) with weights 1 and 2 becomes
    /// (3, 4), so the result is 5. A weight of 0 leaves its axis out, and the sign of a weight has
    /// no effect.
    /// </summary>
    public static float WeightedMagnitude(this Vector2 v, float xWeight, float yWeight) =>
        Length((v * new Vector2(xWeight, yWeight)).LengthSquared());

    public static float WeightedMagnitude(this Vector3 v, float xWeight, float yWeight, float zWeight) =>
        Length((v * new Vector3(xWeight, yWeight, zWeight)).LengthSquared());

    /// <summary>
    /// The comparison is false for NaN as well as for negative numbers, so both give 0 instead of a
    /// NaN that would spread through later sums.
    /// </summary>
    internal static float Length(float squared) => squared >= 0 ? MathF.Sqrt(squared) : 0;
}
