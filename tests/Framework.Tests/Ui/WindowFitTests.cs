using Engine;
using SVCore;

namespace Framework.Tests.Ui;

public sealed class WindowFitTests : InterfaceTest
{
    RectTransform _window = null!;

    void Open(float width, float neighbour)
    {
        var screen = Place<RectTransform>(default);
        screen.Fill();
        _window = new SceneObject("Window", screen, typeof(RectTransform)).Get<RectTransform>()!;
        _window.AnchorMin = _window.AnchorMax = new(0.5f);
        _window.SizeDelta = new(width, 800);
        var beside = new SceneObject("Beside", _window, typeof(RectTransform)).Get<RectTransform>()!;
        beside.AnchorMin = beside.AnchorMax = new(0, 0.5f);
        beside.Pivot = new(1, 0.5f);
        beside.SizeDelta = new(neighbour, 400);
        _window.SceneObject.Add<WindowFit>().Neighbour = beside;
        PlayFrames(2);
    }

    [Theory]
    [InlineData(1920, 1080, 1000, 0, 1, 0)]
    [InlineData(2520, 1080, 1000, 0, 1, 0)]
    [InlineData(1440, 1080, 1000, 0, 1.3333f, 0)]
    [InlineData(1440, 1080, 1560, 0, 1.2f, 0)]          // no wider than the screen
    [InlineData(1440, 1080, 1000, 300, 1.3333f, 130.7f)]   // makes room for what stands on its left
    public void A_window_grows_with_the_height_while_its_width_has_room(int screenWidth, int screenHeight, float width, float neighbour, float scale, float moved)
    {
        Screen.SetSize(screenWidth, screenHeight);
        Open(width, neighbour);
        Assert.Equal(scale, _window.LocalScale.X, 0.001f);
        Assert.Equal(moved, _window.AnchoredPosition.X, 0.1f);

        Screen.SetSize(1920, 1080);
        PlayFrames(2);
        Assert.Equal((1, 0), (_window.LocalScale.X, _window.AnchoredPosition.X));
    }
}
