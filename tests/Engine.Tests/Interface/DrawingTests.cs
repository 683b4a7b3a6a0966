using System.Diagnostics;

namespace Engine.Tests.Interface;

public class DrawingTests : InterfaceTest
{
    [Fact]
    public void A_steady_frame_of_many_texts_and_pictures_allocates_nothing()
    {
        for (var i = 0; i < 200; i++) Place<Image>(new(i * 9, i * 4, 60, 60)).Color = new(i / 200f, 0.5f, 0.5f);
        for (var i = 0; i < 50; i++) Place<Text>(new(i * 30, i * 20, 300, 50)).Content = $"Guest {i} <color=yellow>waits</color>";
        var group = Canvas.SceneObject.Add<CanvasGroup>();
        using var surface = SkiaSharp.SKSurface.Create(new SkiaSharp.SKImageInfo(1920, 1080));
        Graphics.Target = surface;
        try
        {
            for (var i = 0; i < 60; i++) Frame();
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 30; i++)
            {
                group.Alpha = 1 - i * 0.01f;
                Frame();
            }
            Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        finally
        {
            Graphics.Target = null;
        }
        Assert.Empty(Errors);
    }
}
