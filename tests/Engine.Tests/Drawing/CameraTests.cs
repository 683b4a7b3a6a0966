namespace Engine.Tests.Drawing;

public class CameraTests : DrawingTest
{
    [Fact]
    public void Points_keep_their_place_through_all_spaces()
    {
        Screen.SetSize(200, 100);
        Camera.Transform.Position = new(3, 1, -10);
        Camera.Transform.LocalAngles = new(0, 0, 90);
        // Turned to the left, the camera shows what is above it at the right edge.
        var right = Camera.WorldToViewport(new(3, 11, 0));
        Assert.Equal((1, 0.5, 10), (Math.Round(right.X, 4), Math.Round(right.Y, 4), Math.Round(right.Z, 4)));
        foreach (var p in (Vector3[])[new(0, 0, 0), new(5, -2, 3)])
        {
            Assert.True(Vector3.Distance(p, Camera.ViewportToWorld(Camera.WorldToViewport(p))) < 1e-4f);
            Assert.True(Vector3.Distance(p, Camera.ScreenToWorld(Camera.WorldToScreen(p))) < 1e-4f);
        }
    }

    [Fact]
    public void What_is_drawn_lies_where_the_camera_says()
    {
        Camera.Transform.Position = new(1, 0, 0);
        Camera.Transform.LocalAngles = new(0, 0, 30);
        Square(Color.Red, new(2.5f, 1.5f, 0), size: 0.6f);
        var at = Camera.WorldToScreen(new(2.5f, 1.5f, 0));
        using var image = Photographer.Take(0);
        using var pixels = image.PeekPixels();
        Assert.Equal(SkiaSharp.SKColors.Red, pixels.GetPixelColor((int)at.X, (int)(100 - at.Y)));
    }

    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(6.9f, 0, true)]     // its edge is in the picture
    [InlineData(7.1f, 0, false)]
    [InlineData(0, -7.1f, false)]
    public void A_renderer_knows_whether_it_is_seen(float x, float y, bool seen)
    {
        var square = Square(Color.Red, new(x, y, 0));
        Assert.Equal(seen, square.IsVisible);
        square.Enabled = false;
        Assert.False(square.IsVisible);
    }

    [Fact]
    public void The_main_camera_may_be_absent()
    {
        Assert.Same(Camera, Camera.Main);
        Camera.SceneObject.SetActive(false);
        Assert.Null(Camera.Main);
    }

    [Fact]
    public void A_disabled_camera_draws_one_frame_on_demand()
    {
        using var target = new RenderTexture(100, 100);
        (Camera.TargetTexture, Camera.Enabled) = (target, false);
        var square = Square(Color.Red);
        Camera.Render();
        var kept = target.ReadSprite();
        square.Color = Color.Blue;
        Camera.Render();
        Assert.Equal("FF0000", ShownBy(kept));
        Assert.Equal("0000FF", ShownBy(target.Sprite));
        square.Color = Color.Green;
        GameLoop.Tick(0.02);
        Assert.Equal("0000FF", ShownBy(target.Sprite));
    }

    [Fact]
    public void A_picture_that_is_kept_has_everything_in_it_also_while_the_game_is_watched()
    {
        using var target = new RenderTexture(100, 100);
        (Camera.TargetTexture, Camera.Enabled) = (target, false);
        var plate = new SceneObject("Plate").Add<SpriteRenderer>();
        (plate.Sprite, plate.DrawMode, plate.Size) = (SpriteLibrary.Missing, SpriteDrawMode.Tiled, new(10));
        Graphics.IsLive = true;
        try
        {
            Camera.Render();
        }
        finally
        {
            Graphics.IsLive = false;
        }
        Assert.NotEqual("000000", ShownBy(target.Sprite));
    }

    [Fact]
    public void Code_can_draw_over_what_a_camera_drew()
    {
        Square(Color.Red);
        Camera.Rendered += context => context.Fill(new Color(0, 0, 1, 0.5f));
        Assert.Equal("7F0080", ColorAt(0, 0));
    }

    static string ShownBy(Sprite sprite)
    {
        using var target = new RenderTexture(100, 100);
        target.Draw(c => c.Draw(sprite, new Rect(0, 0, 100, 100), Color.White));
        using var image = SkiaSharp.SKImage.FromEncodedData(target.EncodePng());
        return ColorAt(image.ToRasterImage(true), 0, 0);
    }
}
