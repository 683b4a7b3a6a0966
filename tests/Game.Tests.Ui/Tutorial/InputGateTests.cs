using Engine;
using Game.Level;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.Tutorial;

/// <summary>The player clicks in the main menu while a lesson guides him.</summary>
public sealed class InputGateTests : StartedGameTest
{
    static SceneObject Settings => Window<UIMainMenuContext>().Transform.Find("Top/Settings")!.SceneObject;

    static string Click(SceneObject button)
    {
        var area = (RectTransform)button.Transform;
        var place = area.SceneObject.GetInParents<Canvas>()!.ViewCamera!.WorldToScreen(area.ToWorldPoint(new(area.Rect.Center, 0)));
        DeviceEvents.Add(new(DeviceEventKind.MouseDown) { Position = new(place.X, place.Y) });
        GameLoop.Play(0.05);
        DeviceEvents.Add(new(DeviceEventKind.MouseUp) { Position = new(place.X, place.Y) });
        GameLoop.Play(1);
        return CoreHub.States.Current!.GetType().Name;
    }

    [Fact]
    public void Only_what_the_lesson_means_can_be_touched()
    {
        GameLoop.Play(2);
        var input = CoreHub.Input.Disable(this);
        Assert.Equal(nameof(MainMenuState), Click(Settings));
        input.Dispose();

        var shop = Window<UIMainMenuContext>().Transform.Find("Bottom/Shop")!.SceneObject;
        InputLockFilter.Allow(shop);
        Assert.Equal(nameof(MainMenuState), Click(Settings));
        Press(Key.Escape);
        Assert.Equal(nameof(MainMenuState), CoreHub.States.Current!.GetType().Name);

        InputLockFilter.Allow(Settings);
        Highlighter.Highlight(Settings);
        GameLoop.Play(0.5);
        Assert.Equal("SettingsState", Click(Settings));
    }
}
