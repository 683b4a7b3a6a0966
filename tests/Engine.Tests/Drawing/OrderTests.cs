namespace Engine.Tests.Drawing;

public class OrderTests : DrawingTest
{
    const string Red = "FF0000", Blue = "0000FF", Black = "000000";

    [Theory]
    [InlineData(0, 0, 0, 0, 0, 0, Blue)]    // of equals, the newer one lies on top
    [InlineData(0, 1, 0, 0, 0, 0, Red)]     // a higher order
    [InlineData(0, -1, 0, -2, 0, 0, Red)]   // also below zero
    [InlineData(1, 0, 0, 9, 0, 0, Red)]     // a layer counts more than any order
    [InlineData(0, 0, 0, 0, -1, 0, Red)]    // what is nearer
    [InlineData(0, 0, 0, 1, -1, 0, Blue)]   // an order counts more than nearness
    public void What_is_drawn_later_covers(int redLayer, int redOrder, int blueLayer, int blueOrder, float redDepth, float blueDepth, string top)
    {
        var red = Square(Color.Red, new(0, 0, redDepth));
        var blue = Square(Color.Blue, new(0, 0, blueDepth));
        (red.SortingLayer, red.SortingOrder, blue.SortingLayer, blue.SortingOrder) = (redLayer, redOrder, blueLayer, blueOrder);
        Assert.Equal(top, ColorAt(0, 0));
    }

    [Fact]
    public void Nothing_comes_between_the_members_of_a_group()
    {
        var group = new SceneObject("Group").Add<SortingGroup>();
        Square(Color.Red, parent: group.Transform).SortingOrder = 10;
        var blue = Square(Color.Blue);
        blue.SortingOrder = 5;
        Assert.Equal(Blue, ColorAt(0, 0));
        group.SortingOrder = 6;
        Assert.Equal(Red, ColorAt(0, 0));
        group.SortingOrder = 0;
        group.Enabled = false;
        Assert.Equal(Red, ColorAt(0, 0));
    }

    [Fact]
    public void A_member_that_leaves_its_group_is_sorted_by_itself()
    {
        var group = new SceneObject("Group").Add<SortingGroup>();
        var red = Square(Color.Red, parent: group.Transform);
        red.SortingOrder = 10;
        Square(Color.Blue).SortingOrder = 5;
        red.Transform.SetParent(null);
        Assert.Equal(Red, ColorAt(0, 0));
    }

    [Fact]
    public void Cameras_draw_in_order_of_depth_and_only_their_layers()
    {
        var front = Layers.Named("Front");
        Square(Color.Red);
        Square(Color.Blue, size: 2).SceneObject.Layer = front;
        Camera.LayerMask = ~(1 << front);
        var over = new SceneObject("Over").Add<Camera>();
        (over.OrthographicSize, over.Depth, over.LayerMask, over.Clear) = (5, 1, 1 << front, CameraClear.Depth);
        Assert.Equal(Blue, ColorAt(0, 0));
        Assert.Equal(Red, ColorAt(1.5f, 0));
        over.Depth = -1;
        Assert.Equal(Red, ColorAt(0, 0));
        over.Clear = CameraClear.Color;
        over.Depth = 2;
        Assert.Equal(Black, ColorAt(1.5f, 0));
    }

    [Fact]
    public void A_member_is_seen_on_its_own_layer()
    {
        var front = Layers.Named("Front");
        var group = new SceneObject("Group").Add<SortingGroup>();
        Square(Color.Red, parent: group.Transform).SceneObject.Layer = front;
        Square(Color.Blue, parent: group.Transform);
        Camera.LayerMask = 1 << front;
        Assert.Equal(Red, ColorAt(0, 0));
    }

    [Fact]
    public void A_drawable_that_fails_spares_the_others()
    {
        new SceneObject().Add<Broken>();
        Square(Color.Red);
        Assert.Equal(Red, ColorAt(0, 0));
        Assert.Single(Errors);
    }

    class Broken : Drawable
    {
        public override Bounds Bounds => default;

        protected internal override void Draw(DrawContext context)
        {
            context.Push();
            context.Clip(new Rect(3, 3, 1, 1));
            throw new InvalidOperationException("torn");
        }
    }
}
