using System.Linq;
using SkiaSharp;

namespace Engine.Tests.Drawing;

public class StillGroupTests : DrawingTest
{
    readonly StillGroup _group;
    readonly Wall _wall;

    public StillGroupTests()
    {
        Screen.SetSize(400, 400);
        _group = new SceneObject("Walls").Add<StillGroup>();
        // A wall with a shimmer on it that also reaches over what lies behind, and somebody in front.
        Square(Color.Blue, new(0, 0, 5), size: 9);
        _wall = new SceneObject("Wall", _group.Transform).Add<Wall>();
        Square(new(1, 0.8f, 0.2f, 0.4f), new(2, 1, -1), size: 5, _group.Transform);
        Square(Color.Green, new(1, -1, -5), size: 2);
    }

    public static TheoryData<string, Action<StillGroupTests>> Changes => new()
    {
        { "colour", static t => t._wall.Color = new(0.3f, 0.6f, 0.9f, 0.7f) },
        { "place", static t => t._wall.Transform.Position = new(-0.5f, 1, 0) },
        { "shade", static t => t._wall.Saturation = 0.2f },
        { "shown", static t => t._wall.Enabled = false },
        { "newcomer", static t => Square(Color.White, new(-2, 0, -1), size: 1, t._group.Transform) },
        { "camera", static t => t.Camera.OrthographicSize = 7 },
        { "window", static t => Screen.SetSize(500, 300) },
    };

    [Theory]
    [MemberData(nameof(Changes))]
    public void It_is_painted_once_and_anew_after_a_change(string change, Action<StillGroupTests> make)
    {
        Assert.NotNull(change);
        Settle();
        make(this);
        CompareWithMembers();   // in the very next frame
        Settle();
        CompareWithMembers();
    }

    /// <summary>From the third equal frame on, the members are only asked whether they would look as before.</summary>
    void Settle()
    {
        for (var i = 0; i < 3; i++)
            Photographer.Take(0).Dispose();
        _wall.Drawn = 0;
        Photographer.Take(0).Dispose();
        Assert.Equal(_wall.Enabled ? 1 : 0, _wall.Drawn);
    }

    void CompareWithMembers()
    {
        using var still = SKBitmap.FromImage(Photographer.Take(0));
        _group.Enabled = false;
        var group = _group.SceneObject.Add<SortingGroup>();
        using var whole = SKBitmap.FromImage(Photographer.Take(0));
        group.Destroy();
        _group.Enabled = true;
        var (expected, seen) = (whole.Bytes, still.Bytes);
        Assert.Equal(expected.Length, seen.Length);
        Assert.True(expected.Zip(seen, static (a, b) => Math.Abs(a - b)).Max() <= 2);
    }

    sealed class Wall : Renderer
    {
        public int Drawn { get; set; }

        public override Bounds Bounds => new(Transform.Position, new(6, 6, 0));

        protected override void DrawSelf(DrawContext context)
        {
            Drawn++;
            context.Fill(new Rect(-3, -3, 6, 6), Color);
        }
    }
}
