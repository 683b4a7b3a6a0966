using SkiaSharp;

namespace Engine.Tests.Drawing;

public class DrawContextTests : DrawingTest
{
    const string White = "FFFFFF", Black = "000000", Red = "FF0000", Green = "00FF00", Blue = "0000FF";

    /// <summary>30 x 30 pixels: red with a green frame of 10.</summary>
    static Sprite Framed()
    {
        using var target = new RenderTexture(30, 30);
        target.Draw(static c =>
        {
            c.Clear(Color.Green);
            c.Fill(new Rect(10, 10, 10, 10), Color.Red);
        });
        var picture = target.ReadSprite().Picture;
        return new(picture, new(30), new(15), 10, new(10));
    }

    static SKImage Draw(Action<DrawContext> paint)
    {
        using var target = new RenderTexture(100, 100);
        target.Draw(paint);
        return SKImage.FromEncodedData(target.EncodePng()).ToRasterImage(true);
    }

    static string At(SKImage image, int x, int y)
    {
        using var pixels = image.PeekPixels();
        var c = pixels.GetPixelColor(x, 99 - y);
        return c.Alpha == 0 ? "none" : $"{c.Red:X2}{c.Green:X2}{c.Blue:X2}";
    }

    [Fact]
    public void A_page_that_goes_takes_its_pixels_along()
    {
        var isFreed = false;
        using var bitmap = new SKBitmap(8, 8);
        using var pixels = bitmap.PeekPixels();
        using var page = new AtlasPage(SKImage.FromPixels(pixels, (_, _) => isFreed = true));
        var picture = new Picture();
        picture.Place(page, new(0, 0, 8, 8), new(0, 0, 8, 8));
        using var target = new RenderTexture(30, 30);
        target.Draw(c => c.Draw(new Sprite(picture, new(8), new(4), 10, default), new Rect(0, 0, 30, 30), Color.White));
        Assert.False(isFreed);
        page.Dispose();
        Assert.True(isFreed);
    }

    [Fact]
    public void A_picture_stays_when_nothing_is_drawn_on_it()
    {
        using var target = new RenderTexture(30, 30);
        target.Draw(static c => c.Clear(Color.Red));
        target.Draw(static _ => { });
        Photographer.Take(0).Dispose();   // pages that are left go with a frame
        using var image = Draw(c => c.Draw(target.Sprite, new Rect(0, 0, 100, 100), Color.White));
        Assert.Equal(Red, At(image, 50, 50));
    }

    [Theory]
    [InlineData(5, 50, Green)]      // the frame keeps its 10 pixels
    [InlineData(50, 50, Red)]
    [InlineData(75, 25, Red)]
    [InlineData(95, 95, Green)]
    public void A_sliced_sprite_keeps_its_border(int x, int y, string color)
    {
        var sprite = Framed();
        using var image = Draw(c => c.DrawSliced(sprite, new Rect(0, 0, 100, 100), Color.White, 1));
        Assert.Equal(color, At(image, x, y));
    }

    [Fact]
    public void Borders_shrink_when_there_is_no_room_for_them()
    {
        var sprite = Framed();
        using var image = Draw(c => c.DrawSliced(sprite, new Rect(10, 10, 10, 80), Color.White, 1));
        Assert.Equal(("none", Green, "none"), (At(image, 8, 50), At(image, 12, 50), At(image, 22, 50)));
    }

    [Fact]
    public void The_parts_of_a_sliced_sprite_leave_no_gap_between_them()
    {
        var sprite = Framed();
        using var image = Draw(c =>
        {
            c.Transform(Matrix3x2.CreateScale(0.84f));
            for (var column = 0; column < 100; column++)
            {
                // The upper and the lower border meet in the middle of a pixel.
                var from = column * 0.37f;
                c.DrawSliced(sprite, new Rect(column / 0.84f, from, 1 / 0.84f, 2 * (50.5f / 0.84f - from)), Color.White, 1);
            }
        });
        for (var column = 0; column < 100; column++)
            Assert.DoesNotContain("none", new[] { At(image, column, 49), At(image, column, 50) });
    }

    [Fact]
    public void A_tiled_sprite_repeats_and_is_cut_at_the_end()
    {
        var sprite = new Sprite(Framed().Picture, new(30), new(15), 10, default);
        using var image = Draw(c => c.DrawTiled(sprite, new Rect(0, 0, 75, 30), Color.White, 1));
        Assert.Equal((Red, Green, Red, Green, Red, "none"),
            (At(image, 15, 15), At(image, 32, 15), At(image, 45, 15), At(image, 65, 15), At(image, 73, 15), At(image, 77, 15)));
    }

    [Fact]
    public void Clips_end_with_their_pop()
    {
        using var image = Draw(static c =>
        {
            c.Push();
            c.Clip(new Rect(0, 0, 50, 100));
            c.Push();
            c.Clip(new Rect(0, 0, 100, 50));
            c.Fill(Color.Red);
            c.Pop();
            c.Fill(new Rect(0, 60, 100, 10), Color.Blue);
            c.Pop();
            c.Fill(new Rect(90, 0, 10, 100), Color.White);
        });
        Assert.Equal((Red, "none", "none", Blue, "none", White),
            (At(image, 20, 20), At(image, 70, 20), At(image, 20, 80), At(image, 20, 65), At(image, 70, 65), At(image, 95, 80)));
    }

    [Fact]
    public void A_mask_leaves_what_it_covers()
    {
        var sprite = Framed();
        using var image = Draw(c =>
        {
            c.Fill(Color.Blue);
            c.BeginMask(new Rect(20, 20, 30, 30));
            c.Fill(Color.White);
            c.EndMask(sprite, new Rect(20, 20, 30, 30));
        });
        Assert.Equal((Blue, White, Blue), (At(image, 10, 10), At(image, 30, 30), At(image, 60, 30)));
    }

    [Fact]
    public void Tint_and_shade_reach_everything_until_they_are_taken_back()
    {
        using var image = Draw(static c =>
        {
            c.Clear(Color.Black);
            c.Push();
            c.Shade(0, 1);
            c.Fill(new Rect(0, 0, 20, 20), Color.Red);
            c.Pop();
            c.Push();
            c.Tint = new(1, 0, 1);
            c.Fill(new Rect(20, 0, 20, 20), Color.White);
            c.Tint = Color.Clear;
            c.Fill(new Rect(40, 0, 20, 20), Color.White);
            c.Pop();
            c.Fill(new Rect(60, 0, 20, 20), Color.Red);
        });
        Assert.Equal(("363636", "FF00FF", Black, Red), (At(image, 10, 10), At(image, 30, 10), At(image, 50, 10), At(image, 70, 10)));
    }

    [Fact]
    public void A_lightened_picture_rises_towards_white_before_it_takes_its_tint()
    {
        var sprite = Framed();
        using var image = Draw(c =>
        {
            c.Shade(1, 1.5f);
            c.Draw(sprite, new Rect(0, 0, 30, 30), Color.Blue);
        });
        Assert.Equal(("000080", "000080"), (At(image, 15, 15), At(image, 4, 4)));   // red and green
    }

    [Fact]
    public void Letters_lie_over_what_came_before_them_and_below_what_came_after()
    {
        using var letter = SKTextBlob.Create("I", FontFace.Of(TextWeight.Body).AtSize(50))!;
        using var image = Draw(c =>
        {
            c.Fill(new Rect(0, 0, 100, 100), Color.Blue);
            c.Write(letter, new(20, 20), Color.White, 40);    // with a pen so broad that it is a block from about 5 to 50
            c.Fill(new Rect(90, 90, 10, 10), Color.Green);    // beside it
            c.Fill(new Rect(30, 0, 70, 50), Color.Red);       // over it
            c.Write(letter, new(70, 20), Color.Black, 40);
            c.Fill(new Rect(0, 0, 100, 10), Color.Green);     // over both
        });
        Assert.Equal((White, Green, Red, Black, Green, Green), (At(image, 20, 40), At(image, 95, 95), At(image, 40, 40), At(image, 75, 40), At(image, 20, 5), At(image, 75, 5)));
    }

    [Fact]
    public void Values_by_name_change_one_renderer_only()
    {
        var (grey, plain) = (Square(Color.Red, new(-2, 0, 0), 2), Square(Color.Red, new(2, 0, 0), 2));
        grey.SetFloat("_Saturation", 0);
        grey.SetFloat("_Anything", 3);
        using var image = Photographer.Take(0);
        Assert.Equal(("363636", Red), (ColorAt(image, -2, 0), ColorAt(image, 2, 0)));
        Assert.Equal((0, 3, 1), (grey.GetFloat("_Saturation"), grey.GetFloat("_Anything"), plain.GetFloat("_Saturation")));
    }

    [Fact]
    public void A_steady_frame_is_drawn_without_allocating()
    {
        var sprite = Framed();
        for (var i = 0; i < 200; i++)
        {
            var renderer = new SceneObject().Add<SpriteRenderer>();
            renderer.Sprite = sprite;
            renderer.Color = new(1, 1, 1, 0.5f);
            renderer.Transform.Position = new(i % 10 - 5, i / 20 - 5, i);
            if (i % 50 == 0)
                renderer.Saturation = 0.5f;
        }
        var particles = new SceneObject().Add<ParticleSystem>();
        particles.Emission.Rate = 100;
        using var surface = SKSurface.Create(new SKImageInfo(100, 100));
        Graphics.Target = surface;
        var allocated = Allocation.By(static () => GameLoop.Play(0.3));
        Graphics.Target = null;
        Assert.Equal(0, allocated);
    }
}
