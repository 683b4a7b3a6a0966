/*
 * Checks the toolkit's mathematics with small cases that can be worked out by hand: rounding, ray
 * tests, walks over a grid, camera projection, random splitting, and the extension methods on
 * numbers, vectors, matrices and boxes. Most tests are independent calls with exact results; a
 * tolerance appears where floating point or sampling makes the result inexact. Only the
 * interpolation test depends on the game loop, which it advances itself.
 */
using System.Linq;
using Engine;
using Varnholt.Tools;
using static Varnholt.Tools.MathTools;

namespace Toolkit.Tests.Tools;

public class MathToolsTests : ToolkitTest
{
    /// <summary>
    /// The columns are the results for 2.5, 3.5, -2.5, 2.7 and 2. Up and Down are meant relative to
    /// zero, Pos and Neg along the number line: -2.5 becomes -3 with HalfUp but -2 with HalfPos.
    /// The column for 2.7 separates the Half modes, which give 3, from RndNeg and RndDown, which
    /// give 2.
    /// </summary>
    [Theory]
    [InlineData(RoundMode.HalfEven, 2, 4, -2, 3, 2)]
    [InlineData(RoundMode.HalfPos, 3, 4, -2, 3, 2)]
    [InlineData(RoundMode.HalfNeg, 2, 3, -3, 3, 2)]
    [InlineData(RoundMode.HalfDown, 2, 3, -2, 3, 2)]
    [InlineData(RoundMode.HalfUp, 3, 4, -3, 3, 2)]
    [InlineData(RoundMode.RndNeg, 2, 3, -3, 2, 2)]
    [InlineData(RoundMode.RndPos, 3, 4, -2, 3, 2)]
    [InlineData(RoundMode.RndDown, 2, 3, -2, 2, 2)]
    [InlineData(RoundMode.RndUp, 3, 4, -3, 3, 2)]
    public void Every_way_of_rounding_treats_halves_in_its_own_way(RoundMode mode, float two, float three, float minusTwo, float most, float whole) =>
        Assert.Equal((two, three, minusTwo, most, whole), (Round(2.5f, mode), Round(3.5f, mode), Round(-2.5f, mode), Round(2.7f, mode), Round(2, mode)));

    /// <summary>
    /// The segment stands at x = 2 between y = -1 and 1. The misses are a ray pointing away, one
    /// parallel to it, and the diagonal, which reaches x = 2 only at y = 2, past the end.
    /// </summary>
    [Fact]
    public void A_ray_meets_a_segment_only_in_front_of_it()
    {
        Vector2 low = new(2, -1), high = new(2, 1);

        Assert.Equal(new Vector2(2, 0), ZeroOriginRayToSegmentIntersection2D(Vector2.UnitX, low, high));
        Assert.Null(ZeroOriginRayToSegmentIntersection2D(-Vector2.UnitX, low, high));
        Assert.Null(ZeroOriginRayToSegmentIntersection2D(Vector2.UnitY, low, high));
        Assert.Null(ZeroOriginRayToSegmentIntersection2D(new Vector2(1, 1), low, high));
        Assert.True(IsPointInside(1, 1.0005f, 1.0009f));
        Assert.False(IsPointInside(0, 10, 10.0005f));
    }

    [Fact]
    public void A_ray_meets_a_box_unless_it_passes_beside_it()
    {
        // The box methods take max before min. From x = -3 the near face at -1 is 2 away; at y = 5
        // the ray passes above, which the XZ variant disregards.
        Vector3 max = Vector3.One, min = -Vector3.One;

        Assert.True(RayAABBIntersection(new(-3, 0, 0), Vector3.UnitX, max, min, out float distance));
        Assert.Equal(2, distance);
        Assert.False(RayAABBIntersection(new(-3, 5, 0), Vector3.UnitX, max, min, out _));
        Assert.True(RayAABBIntersectionXZ(new(-3, 5, 0), Vector3.UnitX, max, min, out _));
        Assert.False(RayAABBIntersection(new(3, 0, 0), Vector3.UnitX, max, min, out _));
        // The oriented box is described by the matrix from world to box space, hence the
        // inversion. Its extents are half sizes, so a box around x = 10 starts at 9.
        Matrix4x4.Invert(Matrix4x4.CreateTranslation(10, 0, 0), out var toLocal);
        Assert.True(RayOBBIntersection(Vector3.Zero, Vector3.UnitX, Vector3.One, toLocal, out distance));
        Assert.Equal(9, distance);
    }

    [Fact]
    public void Distances_to_planes_and_spheres_count_along_the_ray()
    {
        // This is the plane y = 5, as a point p lies on it when its product with the normal plus
        // -5 is zero. A parallel direction gives 0, not infinity.
        var plane = new Plane(Vector3.UnitY, -5);
        Span<float> hits = stackalloc float[2];

        Assert.Equal(5, DistanceToPlaneAlongDirection(Vector3.Zero, plane, Vector3.UnitY));
        Assert.Equal(new Vector3(5, 5, 0), ProjectPointToPlaneAlongDirection(Vector3.Zero, plane, new Vector3(1, 1, 0)));
        Assert.Equal(0, DistanceToPlaneAlongDirection(Vector3.Zero, plane, Vector3.UnitX));
        // The returned count says how many entries of hits are valid, nearest first: a sphere
        // around 5 with radius 2 gives 3 and 7. The circle around (5, 3) is missed by 1, and x² -
        // 2x + 1 has a double root that counts once.
        Assert.Equal(2, RaySphereIntersection(Vector3.Zero, Vector3.UnitX, new(5, 0, 0), 2, hits));
        Assert.Equal((3, 7), (hits[0], hits[1]));
        Assert.Equal(0, RayCircleIntersection(Vector2.Zero, Vector2.UnitX, new(5, 3), 2, hits));
        Assert.Equal(1, SolveQuadraticEquation(1, -2, 1, hits));
        Assert.Equal(1, hits[0]);
    }

    [Fact]
    public void A_line_visits_every_cell_on_its_way()
    {
        var cells = new List<(Vector2Int, Vector2Int)>();
        // The callback gets the cell and the step that led into it, zero for the first; returning
        // false keeps the walk going. The line crosses x = 1 at y = 0.725, y = 1 at x = 1.61 and x
        // = 2 at y = 1.175, which gives the order below.
        GridCellTraverseAlongLine(new(0.5f, 0.5f), new(2.5f, 1.4f), point => WorldPointToCell(point, Vector2.One), (cell, step) =>
        {
            cells.Add((cell, step));
            return false;
        });

        Assert.Equal([(new(0, 0), new(0, 0)), (new(1, 0), new(1, 0)), (new(1, 1), new(0, 1)), (new(2, 1), new(1, 0))], cells);
        // Centre is (index + 0.5) times cell size: (-1 + 0.5) * 1 = -0.5 and (1 + 0.5) * 2 = 3.
        Assert.Equal(new Vector2(-0.5f, 3), GetCellCenterPosition(new(-1, 1), new(1, 2)));
    }

    /// <summary>
    /// The viewport point must carry depth as well, or the way back could not restore a point in
    /// space. The camera looks at the origin, which therefore appears in the middle, at 0.5.
    /// </summary>
    [Fact]
    public void A_camera_finds_a_point_where_it_shows_it()
    {
        var projection = Matrix4x4.CreatePerspectiveFieldOfView(1, 1.5f, 0.1f, 100);
        var view = Matrix4x4.CreateLookAt(new(0, 2, 10), Vector3.Zero, Vector3.UnitY);
        var point = new Vector3(1, -0.5f, 2);

        var seen = WorldToViewportPoint(projection, view, point);

        Assert.True(Vector3.Distance(point, ViewportToWorldPoint(projection, view, seen)) < 0.001f);
        Assert.Equal(0.5f, WorldToViewportPoint(projection, view, Vector3.Zero).X, 0.0001f);
    }

    /// <summary>
    /// Four parts of 0.3 would need 1.2, so the minimum drops to the equal share of 0.25. The
    /// expected least length is one percent lower: 0.25 * 0.99 = 0.2475 and 0.1 * 0.99 = 0.099.
    /// </summary>
    [Theory]
    [InlineData(1, 0.3f, 1)]
    [InlineData(4, 0.3f, 0.2475f)]
    [InlineData(5, 0.1f, 0.099f)]
    public void An_interval_is_split_into_parts_that_are_long_enough(int count, float minLength, float least)
    {
        // A fixed seed makes the 200 random splits repeatable, so a failure can be reproduced.
        Engine.Random.Seed(5);
        for (int i = 0; i < 200; i++)
        {
            var parts = RandomSplitInterval01(count, minLength);
            Assert.Equal(count, parts.Length);
            Assert.Equal(1, parts.Sum(), count * 0.01f * least);   // what lies within the tolerance is not evened out
            Assert.True(parts.Min() >= least - 0.0001f);
        }
    }

    /// <summary>
    /// Under the line y = 2x the area up to x is x², and 4 in total. Scaled to the range 0 to 1 on
    /// both axes this is the square of the phase, so 0.5 gives 0.25 and 0.9 gives 0.81.
    /// </summary>
    [Fact]
    public void A_refined_curve_rises_with_the_area_under_its_source()
    {
        var refined = RefineCurve(AnimationCurve.Linear(0, 0, 2, 4), 50);

        Assert.Equal(0.25f, refined.Evaluate(0.5f), 0.005f);
        Assert.Equal(0.81f, refined.Evaluate(0.9f), 0.005f);
        Assert.Equal(1, refined.Evaluate(1));
    }

    [Fact]
    public void Whole_numbers_are_calculated_without_fractions()
    {
        Assert.Equal((2, 3), GetReducedFraction(12, 18));
        // Without a special case the common divisor would be 0 here and the division would fail.
        Assert.Equal((0, 0), GetReducedFraction(0, 0));
        Assert.Equal((81, 1, 1L << 40), (IntPow(3, 4), IntPow(2, 0), IntPow(2L, 40)));
        // The phase is clamped, so 2 gives the end value 10.
        Assert.Equal((2, 10), (Mathi.Lerp(0, 5, 0.5f), Mathi.Lerp(0, 10, 2)));
        // The result lies beyond the range of int, so the long overload must not calculate in int.
        Assert.Equal(3000000000, Mathi.Lerp(0L, 6000000000, 0.5f));
        Assert.Equal((0, 7, -2), (Mathi.Max(Array.Empty<int>()), Mathi.Max(3, 7, -2), Mathi.Min(3, 7, -2)));
        // The 256 byte values span the full turn with both ends included: 255 stands for 360
        // degrees, not for the step before it.
        Assert.Equal((byte)255, PackAngleToByte(360));
        Assert.Equal(360, UnpackToAngle(255), 0.001f);
        // The arrays take turns until the shorter one is used up, then the rest of the longer
        // follows. PowByAbs raises the magnitude and keeps the sign, hence -9.
        Assert.Equal([1, 9, 2, 3], ABMergeArrays([1, 2, 3], [9]));
        Assert.Equal(-9, PowByAbs(-3, 2));
    }

    [Fact]
    public void Numbers_differ_in_how_they_treat_their_bounds()
    {
        // With swapped bounds the types differ: int throws, float returns the first bound and
        // double the second. Callers that switch the type must not rely on one behaviour.
        Assert.Throws<ArgumentException>(() => 5.Clamp(10, 0));
        Assert.Equal((10f, 0.0), (5f.Clamp(10, 0), 5.0.Clamp(10, 0)));
        Assert.Equal((1, 1L, 1f, 1.0), (0.Sign(), 0L.Sign(), 0f.Sign(), 0.0.Sign()));
        Assert.Equal((2f, 4f, -2), (2.5f.Round(), 3.5f.Round(), (-2.5f).RoundToInt()));
        Assert.Equal((-0.25f, "1.24"), ((-1.25f).Frac(), 1.236.RoundToString(2)));
        // Digits follow floor(log10) + 1: 0.05 has a logarithm of about -1.3, which gives -2 + 1 =
        // -1. Zero has no logarithm and yields int.MinValue.
        Assert.Equal((3, 4, 4, int.MinValue, -1), (999.IntDigits(), 1000.IntDigits(), (-1000L).IntDigits(), 0.IntDigits(), 0.05.IntDigits()));
        Assert.Equal((3f, 2f, -3f), (0f.MoveTowards(10, 3), 0f.MoveTowards(2, 3), 0f.MoveTowards(-10, 3)));
        Assert.Equal((false, true), (1e-40f.IsZero(), 1e-40f.IsZero(1e-30f)));
        // Even the next float after 1 counts as different here.
        Assert.Equal((true, false), (1f.Approximately(1), 1f.Approximately(1.0000001f)));
        // The tolerance is relative: 0.001 of 1000 allows a difference of 1, so 0.5 passes.
        Assert.Equal((false, true), (Mathd.Approximately(1000, 1000.5), Mathd.Approximately(1000, 1000.5, 0.001)));
    }

    [Fact]
    public void Parts_of_vectors_are_taken_and_replaced_by_name()
    {
        var v = new Vector3(1, 2, 3);

        // The order of letters in the name assigns the parts: ZX puts 7 into Z and 8 into X. In
        // the Get methods a 0 marks the place filled with the argument, or with zero.
        Assert.Equal(new Vector3(8, 2, 7), v.WithZX(new Vector2(7, 8)));
        Assert.Equal(new Vector3(8, 7, 3), v.WithYX(new Vector2(7, 8)));
        Assert.Equal(new Vector3(2, 5, 1), new Vector2(1, 2).GetY0X(5));
        Assert.Equal(new Vector3Int(0, 2, 1), new Vector2Int(1, 2).Get0YX());
        Assert.Equal(new Vector2(3, 1), v.GetZX());
        Assert.Equal(new Vector3(1, 2, 6), v.ScaleZ(2));
        // The plain conversion cuts towards zero, while the rounded one sends halves to the even
        // number, so 2.5 gives 2 in both.
        Assert.Equal(new Vector3Int(1, -1, 2), new Vector3(1.7f, -1.7f, 2.5f).ToVector3Int());
        Assert.Equal(new Vector3Int(2, -2, 2), new Vector3(1.7f, -1.7f, 2.5f).ToRoundedVector3Int());
        Assert.Equal(new Vector2Int(1, -1), new Vector2Int(0, -3).Sign());
        // Weights apply to the components before squaring: (3 * 1, 1 * 4) has length 5.
        Assert.Equal(5, new Vector2Int(3, 1).WeightedMagnitude(1, 4));
    }

    [Fact]
    public void Vectors_turn_anticlockwise()
    {
        // Angles run from 0 upwards, so straight down is 270 and not -90.
        Assert.Equal(270, new Vector2(0, -1).ToAngle(), 0.001f);
        Assert.True((Vector2.UnitX.RotateDegrees(90) - Vector2.UnitY).IsZero());
        Assert.Equal((true, false), (new Vector2(1e-6f, 0).IsZero(), new Vector2(1e-5f, 0).IsZero()));
        // Only the part along the line counts, and it is not clamped: x = 3 on a line of length 2
        // gives 1.5, whatever y is.
        Assert.Equal(1.5f, new Vector2(3, 9).InverseLerp(Vector2.Zero, new Vector2(2, 0)));
    }

    [Fact]
    public void A_placement_is_taken_apart()
    {
        var turn = Quaternion.CreateFromYawPitchRoll(0.5f, 0.3f, 0.1f);
        // With row vectors the leftmost matrix acts first: scale, then turn, then move. Another
        // order would mix scale or rotation into the extracted parts.
        var matrix = Matrix4x4.CreateScale(2, 3, 4) * Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(5, 6, 7);

        Assert.Equal(new Vector3(5, 6, 7), matrix.ExtractPosition());
        Assert.True((matrix.ExtractScale() - new Vector3(2, 3, 4)).IsZero(0.001f));
        // A quaternion and its negative are the same rotation, so only the magnitude of the dot
        // product matters.
        Assert.Equal(1, MathF.Abs(Quaternion.Dot(turn, matrix.ExtractRotation())), 0.0001f);
    }

    [Fact]
    public void Boxes_are_fitted_into_each_other()
    {
        // The second argument holds half sizes, so the box measures 4 by 2 by 1.
        var box = new Bounds(new(10, 0, 3), new(2, 1, 0.5f));

        Assert.Equal(new Vector2(4, 4), box.GetOuter(1).Size.GetXY());
        Assert.Equal(new Vector2(2, 2), box.GetInner(1).Size.GetXY());
        // Too large a box shrinks evenly, from (2, 1) to (1, 0.5), with Z left alone. One that
        // fits keeps its size and moves only as far as needed: its right edge at 12 returns to 10,
        // which brings the centre to 8.
        Assert.Equal(new Bounds(new(0, 0, 3), new(1, 0.5f, 0.5f)), box.MakeInnerAndKeepAspect(new Bounds(Vector3.Zero, Vector3.One)));
        Assert.Equal(new Bounds(new(8, 0, 3), box.Extents), box.MakeInnerAndKeepAspect(new Bounds(Vector3.Zero, new Vector3(10))));
        // The integer box lies in the XZ plane: Z moves into the second place and Y is dropped.
        Assert.Equal(new BoundsInt(new(8, 2, 0), new(4, 1, 0)), box.ToBoundsInt());
        Assert.Equal(new RectInt(2, 2, 4, -1), new Rect(1.5f, 2.5f, 3.6f, -1.2f).RoundToInt());
    }

    /// <summary>
    /// The values are written during one fixed step and read half a step later, so they show the
    /// middle between Previous and Current. The order of ticks and writes matters: the second tick
    /// must come after the assignments. For the int, 2.5 may fall to either side.
    /// </summary>
    [Fact]
    public void Values_of_fixed_steps_are_blended_in_the_frames_between()
    {
        GameLoop.Tick(0.02);
        var number = new InterpolatedFloat(0) { Value = 10 };
        var place = new InterpolatedVector2(Vector2.Zero) { Value = new(4, 8) };
        var whole = new InterpolatedInt(0) { Value = 5 };
        GameLoop.Tick(0.01);

        Assert.Equal(0.5f, Time.InterpolationPhase, 0.001f);
        Assert.Equal(5, number.Value, 0.01f);
        Assert.True((place.Value - new Vector2(2, 4)).IsZero(0.01f));
        Assert.InRange(whole.Value, 2, 3);
        Assert.Equal((10f, 0f), (number.Current, number.Previous));
        Assert.NotEqual(new InterpolatedFloat(10), number);
        Assert.Equal(7, new InterpolatedLong(7).Value);
    }
}
