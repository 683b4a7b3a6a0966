using SkiaSharp;

namespace Engine.Tests.Pictures;

public class PicturePartTests : Drawing.DrawingTest
{
    const int Width = 300, Height = 220;

    /// <summary>A round frame with soft edges around a hole, beside a solid block.</summary>
    static SKBitmap Paint()
    {
        var pixels = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(pixels);
        canvas.Clear(SKColors.Transparent);
        using var blue = new SKPaint { Color = SKColors.Blue, IsAntialias = true };
        using var ring = new SKPaint { Color = SKColors.Orange, IsAntialias = true, IsStroke = true, StrokeWidth = 12 };
        canvas.DrawRoundRect(5, 5, 130, 200, 20, 20, blue);
        canvas.DrawOval(215, 110, 70, 95, ring);
        return pixels;
    }

    static unsafe PicturePart[] Find(SKBitmap pixels) => PicturePart.Find((uint*)pixels.GetPixels(), Width, Height, Width, default);

    [Fact]
    public void Parts_hold_every_pixel_once_and_leave_holes_out()
    {
        using var pixels = Paint();
        var parts = Find(pixels);
        for (var y = 0; y < Height; y++)
            for (var x = 0; x < Width; x++)
            {
                var here = Array.FindAll(parts, p => x >= p.Min.X && x < p.Max.X && y >= p.Min.Y && y < p.Max.Y);
                var alpha = pixels.GetPixel(x, y).Alpha;
                Assert.True(here.Length == 1 || (here.Length == 0 && alpha == 0), $"{x}, {y} lies in {here.Length} parts");
                Assert.True(here is not [{ IsSolid: true }] || alpha == 255, $"{x}, {y} is not solid");
            }
        Assert.DoesNotContain(parts, static p => p.Min.X <= 215 && p.Max.X > 215 && p.Min.Y <= 110 && p.Max.Y > 110);
        Assert.True(parts[0].IsSolid);
    }

    [Theory]
    [InlineData(3.3f, 7.7f, 290, 210, 1)]
    [InlineData(310.5f, 250.5f, -300, -220, 1)]     // mirrored, between the pixels of the screen
    [InlineData(-40, -20.25f, 410.7f, 333.3f, 1)]   // larger than the screen
    [InlineData(0, 0, 300, 220, 0.5f)]
    public void A_picture_in_parts_looks_as_if_drawn_whole(float x, float y, float width, float height, float opacity)
    {
        using var pixels = Paint();
        var area = new Rect(x, y, width, height);
        var border = new Vector4(60, 60, 60, 60);
        SKBitmap Draw(PicturePart[] parts)
        {
            var picture = new Picture();
            picture.Place(new(SKImage.FromBitmap(pixels)), new(0, 0, Width, Height), new(0, 0, Width, Height), parts);
            var sprite = new Sprite(picture, new(Width, Height), default, 1, border);
            using var target = new RenderTexture(320, 260);
            target.Draw(c =>
            {
                c.Clear(Color.Green);
                c.Draw(sprite, area, Color.White.WithAlpha(opacity));
                c.Fill(new Rect(0, 0, 100, 260), Color.Red);
                c.DrawSliced(sprite, new Rect(area.X / 2, area.Y / 2, area.Width, area.Height), Color.White.WithAlpha(opacity), 1);
            });
            return target.ReadPixels();
        }
        using var whole = Draw([]);
        using var inParts = Draw(Find(pixels));
        for (var row = 0; row < whole.Height; row++)
            for (var column = 0; column < whole.Width; column++)
            {
                var (a, b) = (whole.GetPixel(column, row), inParts.GetPixel(column, row));
                var difference = Math.Max(Math.Abs(a.Red - b.Red), Math.Max(Math.Abs(a.Green - b.Green), Math.Abs(a.Blue - b.Blue)));
                Assert.True(difference <= 3, $"{column}, {row}: {a} whole, {b} in parts");
            }
    }
}
