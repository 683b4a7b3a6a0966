using SkiaSharp;

namespace Engine.Tests.Drawing;

/// <summary>A screen of 100 x 100 pixels on which a unit of the world is 10 pixels.</summary>
public abstract class DrawingTest : EngineTest
{
    protected DrawingTest()
    {
        Screen.SetSize(100, 100);
        Camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        Camera.OrthographicSize = 5;
    }

    protected Camera Camera { get; }

    public override void Dispose()
    {
        base.Dispose();
        Screen.SetSize(1280, 720);
    }

    protected static MeshRenderer Square(Color color, Vector3 at = default, float size = 4, Transform? parent = null)
    {
        var square = new SceneObject("Square", parent).Add<MeshRenderer>();
        square.SetQuad(new(-size / 2, -size / 2, size, size));
        square.Color = color;
        square.Transform.Position = at;
        return square;
    }

    /// <summary>The colour at a point of the world, as the screen shows it.</summary>
    protected static string ColorAt(float x, float y)
    {
        using var image = Photographer.Take(0);
        return ColorAt(image, x, y);
    }

    protected static string ColorAt(SKImage image, float x, float y)
    {
        using var pixels = image.PeekPixels();
        var c = pixels.GetPixelColor((int)(50 + x * 10), (int)(50 - y * 10));
        return $"{c.Red:X2}{c.Green:X2}{c.Blue:X2}";
    }
}
