/*
 * Checks the geometry, texture coordinates, colours and hit testing of SlicedFilledImage on a bar
 * of 100 x 20 units. The constructor writes two small SVG pictures, one with a border and one
 * without, and points the content folder at them; Dispose undoes this. MakeBar builds the bar, a
 * test sets its properties, and the nested Bar class rebuilds the mesh on each read so that it can
 * be measured.
 */
using System.IO;
using System.Linq;
using Engine;
using SVCore;

namespace Framework.Tests.Controls;

public class SlicedFilledImageTests : FrameworkTest
{
    sealed class Bar : SlicedFilledImage
    {
        /// <summary>
        /// Builds a new mesh at each read, so the result reflects the properties as they are at
        /// that moment.
        /// </summary>
        public GraphicMesh Mesh
        {
            get
            {
                var mesh = new GraphicMesh();
                BuildMesh(mesh);
                return mesh;
            }
        }

        /// <summary>The square units that are covered.</summary>
        public float Covered
        {
            get
            {
                // Adds up the triangles' areas, each half the cross product of two edges. The
                // absolute value makes the winding irrelevant, but overlapping triangles count
                // twice, so a match with the expected area also speaks against overlaps.
                var (mesh, sum) = (Mesh, 0f);
                for (var i = 0; i < mesh.Indices.Length; i += 3)
                {
                    var a = mesh.Vertices[mesh.Indices[i]].Position;
                    var (b, c) = (mesh.Vertices[mesh.Indices[i + 1]].Position - a, mesh.Vertices[mesh.Indices[i + 2]].Position - a);
                    sum += MathF.Abs(b.X * c.Y - b.Y * c.X) / 2;
                }
                return sum;
            }
        }

        /// <summary>
        /// The smallest rectangle around the vertices. Aggregate has no seed here and throws on an
        /// empty mesh, so read this only when something is drawn.
        /// </summary>
        public Rect Box
        {
            get
            {
                var places = Mesh.Vertices.ToArray().Select(v => v.Position).ToList();
                return Rect.FromCorners(places.Aggregate(Vector2.Min), places.Aggregate(Vector2.Max));
            }
        }
    }

    /// <summary>
    /// Field initializers run before the constructor body, so this still holds the previous folder
    /// when the constructor replaces the static setting.
    /// </summary>
    readonly string _formerContent = DataFolders.Content;
    readonly string _folder = Directory.CreateTempSubdirectory("restaurant-test-").FullName;

    public SlicedFilledImageTests()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "art"));
        // 40 x 20 pixels: the left half is empty, the right one is red. The border is 10 wide and 5 high.
        const string picture = """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 20" {0}><rect x="20" width="20" height="20" fill="#F00"/></svg>""";
        // Both files hold the same drawing and differ only in the border attribute, so a test can
        // run the sliced and the plain path against the same expectations.
        File.WriteAllText(Path.Combine(_folder, "art", "plain.svg"), picture.Replace("{0}", ""));
        File.WriteAllText(Path.Combine(_folder, "art", "sliced.svg"), picture.Replace("{0}", "data-border=\"10 5 10 5\""));
        DataFolders.Content = _folder;
    }

    public override void Dispose()
    {
        base.Dispose();
        // The static setting outlives this test, so it is put back before the folder it points to
        // is deleted.
        DataFolders.Content = _formerContent;
        Directory.Delete(_folder, true);
    }

    /// <summary>A bar of 100 x 20 units with its pivot in the middle.</summary>
    static Bar MakeBar(string sprite = "sliced")
    {
        var o = new SceneObject("Bar", null, typeof(RectTransform));
        ((RectTransform)o.Transform).SizeDelta = new(100, 20);
        var bar = o.Add<Bar>();
        bar.Sprite = SpriteLibrary.Find(sprite);
        return bar;
    }

    /// <summary>
    /// Coordinates run from -50 to 50 and from -10 to 10, with y upwards. Down at 0.8 covers 16 of
    /// 20 units from the top, so its lower edge is 10 - 16 = -6. Left at 0.05 leaves 5 units, less
    /// than the 10 wide border, so the cut runs through an end piece. None ignores the amount.
    /// </summary>
    [Theory]
    [InlineData(FillDirection.Right, 0.5f, -50, -10, 0, 10)]
    [InlineData(FillDirection.Left, 0.05f, 45, -10, 50, 10)]
    [InlineData(FillDirection.Up, 0.5f, -50, -10, 50, 0)]
    [InlineData(FillDirection.Down, 0.8f, -50, -6, 50, 10)]
    [InlineData(FillDirection.None, 0.2f, -50, -10, 50, 10)]
    public void A_bar_is_filled_from_its_own_side(FillDirection direction, float fill, float left, float bottom, float right, float top)
    {
        foreach (var sprite in new[] { "sliced", "plain" })
        {
            var bar = MakeBar(sprite);
            (bar.FillDirection, bar.FillAmount) = (direction, fill);
            Assert.Equal(new Vector4(left, bottom, right, top), Round(bar.Box));
            // The box alone would miss a hole inside; the covered area has to equal the whole
            // rectangle.
            Assert.Equal((right - left) * (top - bottom), bar.Covered, 0.01f);
        }
    }

    /// <summary>
    /// Gives the edges as left, bottom, right, top, rounded so that float noise does not break the
    /// exact comparison.
    /// </summary>
    static Vector4 Round(Rect r) => new(MathF.Round(r.X, 2), MathF.Round(r.Y, 2), MathF.Round(r.XMax, 2), MathF.Round(r.YMax, 2));

    [Fact]
    public void The_ends_keep_their_size_and_show_the_border_of_the_picture()
    {
        var bar = MakeBar();
        // Pairs each vertical line of the mesh with its texture coordinate. The border takes 10 of
        // 40 pixels, hence 0.25 and 0.75; the ends stay 10 units wide and the middle stretches
        // over 80.
        var lines = bar.Mesh.Vertices.ToArray().Select(v => (v.Position.X, v.Texture.X)).Distinct().Order();
        Assert.Equal([(-50, 0), (-40, 0.25f), (40, 0.75f), (50, 1)], lines);
        // Flipping mirrors the texture coordinates only; the positions remain the same.
        bar.FlipX = true;
        lines = bar.Mesh.Vertices.ToArray().Select(v => (v.Position.X, v.Texture.X)).Distinct().Order();
        Assert.Equal([(-50, 1), (-40, 0.75f), (40, 0.25f), (50, 0)], lines);
    }

    [Fact]
    public void A_bar_that_is_too_short_makes_both_ends_shorter()
    {
        var bar = MakeBar();
        // Two ends of 10 do not fit into 10 units, so each shrinks to 5 and they meet at 0.
        bar.Area.SizeDelta = new(10, 20);
        Assert.Equal([-5, 0, 5], bar.Mesh.Vertices.ToArray().Select(v => v.Position.X).Distinct().Order());
    }

    [Fact]
    public void A_turned_picture_runs_its_width_along_the_height()
    {
        var bar = MakeBar();
        bar.Transpose = true;
        // The picture's width now runs along the 20 units of height, which the two ends of 10 fill
        // completely, so they meet at 0.
        Assert.Equal([-10, 0, 10], bar.Mesh.Vertices.ToArray().Select(v => v.Position.Y).Distinct().Order());
        // The picture's left edge, texture x 0, now lies at the bottom of the bar.
        var corner = bar.Mesh.Vertices.ToArray().First(v => v.Position == new Vector2(50, -10));
        Assert.Equal(new Vector2(0, 1), corner.Texture);
    }

    [Fact]
    public void Next_to_nothing_is_not_drawn_and_values_stay_in_their_range()
    {
        var bar = MakeBar();
        bar.FillAmount = 0.0009f;
        // An amount this small gives no vertices at all, rather than a sliver.
        Assert.Equal(0, bar.Mesh.VertexCount);
        (bar.FillAmount, bar.PixelsPerUnitMultiplier) = (1.7f, 0);
        Assert.Equal((1f, 0.01f), (bar.FillAmount, bar.PixelsPerUnitMultiplier));
        (bar.PixelsPerUnitMultiplier, bar.FillCenter) = (1, false);
        // The multiplier is back at 1, so the border is 10 and 5 units again; without the centre
        // of 80 x 10, 1200 of 2000 units remain.
        Assert.Equal(100 * 20 - 80 * 10, bar.Covered, 0.01f);
    }

    /// <summary>
    /// Angles are in degrees, with 0 pointing up and positive ones turning right. From -90 to 180
    /// spans 270 degrees, three quarters of the 2000 units, and equal angles leave nothing.
    /// </summary>
    [Theory]
    [InlineData(-90, 90, 0.5f)]    // the upper half
    [InlineData(0, 90, 0.25f)]
    [InlineData(-90, 180, 0.75f)]
    [InlineData(0, 360, 1)]
    [InlineData(90, 90, 0)]
    public void A_sector_is_cut_out_around_the_pivot(float begin, float end, float share)
    {
        foreach (var sprite in new[] { "sliced", "plain" })
        {
            var bar = MakeBar(sprite);
            (bar.UseAxisCulling, bar.AngleBegin, bar.AngleEnd) = (true, begin, end);
            Assert.Equal(share * 2000, bar.Covered, 0.01f);
        }
    }

    [Fact]
    public void A_piece_inside_the_sector_stays_whole_and_one_with_the_pivot_outside_is_cut_too()
    {
        var bar = MakeBar("plain");
        // The bar now lies between y 20 and 40. At 89 degrees the sector is already over 1000
        // units wide to each side at y 20, so no edge is cut and one quad remains.
        bar.Area.Pivot = new(0.5f, -1);   // the bar floats 20 units above its pivot
        (bar.UseAxisCulling, bar.AngleBegin, bar.AngleEnd) = (true, -89, 89);
        Assert.Equal((4, 6), (bar.Mesh.VertexCount, bar.Mesh.Indices.Length));
        (bar.AngleBegin, bar.AngleEnd) = (0, 300);   // without the left part down to 60 degrees from above
        // The right half, 1000 units, stays whole; the left half loses what the helper works out.
        Assert.Equal(50 * 20 + 20 * 50 - CutBy60Degrees(), bar.Covered, 0.5f);

        // Right of the vertical is in; left of it only what lies lower than the line at -60 degrees.
        static float CutBy60Degrees()
        {
            var kept = 0f;
            // Sums slices 0.1 high, each measured at its middle. At y 20 about 15.4 units are
            // kept, and from about y 28.9 upwards none, which makes roughly 68 in all.
            for (var y = 20.05f; y < 40; y += 0.1f)
                kept += 0.1f * Math.Max(0, 50 - y * MathF.Tan(MathF.PI / 3));
            return 1000 - kept;
        }
    }

    [Fact]
    public void Each_piece_blends_between_the_colours_of_its_corners()
    {
        var bar = MakeBar("plain");
        (bar.Colors, bar.Use4Colors, bar.FillAmount) = ([Color.Black, Color.Black, Color.White, Color.White], true, 1);
        (bar.UseAxisCulling, bar.AngleBegin, bar.AngleEnd) = (true, 0, 90);
        // Black on the left and white on the right make the grey equal to texture x, so a vertex
        // created by a cut must carry a blended colour.
        foreach (var v in bar.Mesh.Vertices)
            Assert.Equal(new(v.Texture.X, v.Texture.X, v.Texture.X), v.Color);
        // Proves that the loop met such a vertex: the sector starts at the vertical through the
        // pivot, halfway along the picture.
        Assert.Contains(bar.Mesh.Vertices.ToArray(), v => v.Texture.X == 0.5f);
    }

    [Fact]
    public void The_pointer_goes_through_what_is_transparent_or_not_filled()
    {
        var bar = MakeBar();
        var filter = (IRaycastFilter)bar;
        using var target = new RenderTexture(40, 20);
        target.Draw(c => c.Draw(bar.Sprite!, bar.Sprite!.Rect, Color.White));
        bool Takes(float x) => filter.IsRaycastLocationValid(new(x, 0), null);
        // At -30 the picture is transparent, but without a raised threshold the hit still counts.
        Assert.True(Takes(-30));
        bar.AlphaHitTestMinimumThreshold = 0.5f;
        Assert.Equal([false, true, true], new[] { -30f, 30, 45 }.Select(Takes));
        // The fill now ends at -50 + 80 = 30; a hit on that edge still counts, while 45 lies
        // beyond it.
        bar.FillAmount = 0.8f;
        Assert.Equal([false, true, false], new[] { -30f, 30, 45 }.Select(Takes));
        // No alpha reaches 2, so even the opaque part lets the pointer through.
        bar.AlphaHitTestMinimumThreshold = 2;
        Assert.False(Takes(30));
        Assert.Empty(Errors);
    }
}
