using System.IO;

namespace Engine.Tests.Interface;

public class DrawingTests : InterfaceTest
{
    [Fact]
    public void A_steady_frame_of_many_texts_and_pictures_allocates_nothing()
    {
        for (var i = 0; i < 200; i++)
            Place<Image>(new(i * 9, i * 4, 60, 60)).Color = new(i / 200f, 0.5f, 0.5f);
        for (var i = 0; i < 50; i++)
            Place<Text>(new(i * 30, i * 20, 300, 50)).Content = $"Guest {i} <color=yellow>waits</color>";
        var group = Canvas.SceneObject.Add<CanvasGroup>();
        using var surface = SkiaSharp.SKSurface.Create(new SkiaSharp.SKImageInfo(1920, 1080));
        Graphics.Target = surface;
        try
        {
            for (var i = 0; i < 30; i++)
                Frame();
            Assert.Equal(0, Allocation.By(() =>
            {
                for (var i = 0; i < 10; i++)
                {
                    group.Alpha = 1 - i * 0.01f;
                    Frame();
                }
            }));
        }
        finally
        {
            Graphics.Target = null;
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_camera_for_one_layer_draws_only_the_canvas_of_that_layer()
    {
        Canvas.Mode = CanvasMode.World;
        Place<Image>(new(0, 0, 1920, 1080)).Color = Color.Blue;
        var lit = Place<Image>(new(100, 100, 100, 100));
        lit.Color = Color.Red;
        Frame();
        lit.SceneObject.Layer = Layers.Named("Lit");
        lit.SceneObject.Add<Canvas>();
        using var picture = new RenderTexture(1920, 1080);
        var second = new SceneObject("Second").Add<Camera>();
        second.CopyView(Camera);
        (second.LayerMask, second.Background, second.TargetTexture) = (Layers.Mask("Lit"), Color.Green, picture);
        Frame();
        using var bitmap = SkiaSharp.SKBitmap.Decode(picture.EncodePng());
        Assert.Equal(SkiaSharp.SKColors.Red, bitmap.GetPixel(150, 1080 - 150));
        Assert.Equal(new SkiaSharp.SKColor(0, 255, 0), bitmap.GetPixel(500, 500));
    }

    [Fact]
    public void A_canvas_without_a_camera_lies_over_all_cameras_and_takes_the_click()
    {
        var isClicked = false;
        Place<Button>(new(0, 0, 400, 400)).Get<Image>()!.Color = Color.Blue;
        var over = new SceneObject("Over", null, typeof(RectTransform), typeof(Canvas), typeof(InterfaceRaycaster)).Get<Canvas>()!;
        over.Mode = CanvasMode.Overlay;
        var button = Place<Button>(new(100, 100, 100, 100), over.Transform);
        button.Get<Image>()!.Color = Color.Red;
        button.Clicked.Add(() => isClicked = true);
        Click(new(150, 150));
        GameLoop.Play(0.2);   // until the button shows that it was let go
        using var image = Photographer.Take(0);
        using var pixels = image.PeekPixels();
        Assert.Equal((SkiaSharp.SKColors.Red, SkiaSharp.SKColors.Blue), (pixels.GetPixelColor(150, 1080 - 150), pixels.GetPixelColor(50, 1080 - 50)));
        Assert.True(isClicked);
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(4, 1)]
    [InlineData(2, 2)]   // a part of a window that is shown larger than it was laid out
    public void A_picture_stays_sharp_in_every_size(float size, float scale)
    {
        var former = DataFolders.Content;
        var folder = Directory.CreateTempSubdirectory("restaurant-test-").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "art"));
        File.WriteAllText(Path.Combine(folder, "art/half.svg"),
            "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 100 100'><path d='M0 0H50V100H0Z' fill='#F00'/><path d='M50 0H100V100H50Z' fill='#00F'/></svg>");
        try
        {
            DataFolders.Content = folder;
            SpriteLibrary.ListAnew();
            var image = Place<Image>(new(0, 0, 100 * size, 100 * size));
            image.Sprite = SpriteLibrary.Find("half");
            image.Transform.LocalScale = new(scale);
            using var picture = Photographer.Take(0);
            using var pixels = picture.PeekPixels();
            var edge = (int)(50 * size * scale);
            Assert.Equal((SkiaSharp.SKColors.Red, SkiaSharp.SKColors.Blue), (pixels.GetPixelColor(edge - 2, 1060), pixels.GetPixelColor(edge + 1, 1060)));
        }
        finally
        {
            DataFolders.Content = former;
            Directory.Delete(folder, true);
        }
    }

    [Fact]
    public void A_list_shows_only_what_is_inside_its_mask()
    {
        var mask = Place<RectMask>(new(100, 100, 200, 200));
        mask.Get<Image>()!.DestroyNow();
        Place<Image>(new(-50, -50, 100, 100), mask.Transform).Color = Color.Red;
        using var picture = new RenderTexture(1920, 1080);
        Camera.TargetTexture = picture;
        Frame();
        using var bitmap = SkiaSharp.SKBitmap.Decode(picture.EncodePng());
        Assert.Equal(SkiaSharp.SKColors.Red, bitmap.GetPixel(120, 1080 - 120));
        Assert.Equal(SkiaSharp.SKColors.Black, bitmap.GetPixel(80, 1080 - 80));
    }

    [Fact]
    public void An_effect_on_a_canvas_lies_between_the_pictures_around_it_and_fades_with_them()
    {
        Place<Image>(new(0, 0, 400, 400)).Color = Color.Blue;
        var group = Place<CanvasGroup>(new(100, 100, 200, 200));
        group.Get<Image>()!.DestroyNow();
        var effect = new SceneObject("Effect", group.Transform).Add<ParticleSystem>();
        (effect.Main.StartSize, effect.Main.StartSpeed, effect.Main.StartColor, effect.Shape.Kind) = (new(200), default, Color.Red, ParticleShapeKind.Point);
        effect.Emit(1);
        Place<Image>(new(200, 0, 100, 400)).Color = Color.Green;
        using var picture = new RenderTexture(1920, 1080);
        Camera.TargetTexture = picture;
        Frame();
        using (var bitmap = SkiaSharp.SKBitmap.Decode(picture.EncodePng()))
        {
            Assert.Equal(SkiaSharp.SKColors.Blue, bitmap.GetPixel(50, 1080 - 200));
            Assert.Equal(SkiaSharp.SKColors.Red, bitmap.GetPixel(150, 1080 - 200));
            Assert.Equal(new(0, 255, 0), bitmap.GetPixel(250, 1080 - 200));
        }
        group.Alpha = 0;
        Frame();
        using var faded = SkiaSharp.SKBitmap.Decode(picture.EncodePng());
        Assert.Equal(SkiaSharp.SKColors.Blue, faded.GetPixel(150, 1080 - 200));
    }
}
