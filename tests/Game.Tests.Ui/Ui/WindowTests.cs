using System.Linq;
using Engine;
using SVCore;

namespace Game.Tests.Ui;

public sealed class WindowTests : GameTest
{
    public static TheoryData<string> Windows => [.. Assets.PathsIn("templates/windows")];

    [Theory]
    [MemberData(nameof(Windows))]
    public void Every_word_is_translated(string window)
    {
        if (window.Contains("Debug") || window.Contains("UIFile"))
            return;   // players do not see them
        var fixedTexts = Assets.Template(window)!.GetAllInChildren<Text>(includeInactive: true)
            .Where(static text => text.Content.Count(char.IsLetter) > 1 && text.Content != "OK" && IsShown(text.Transform) && !text.SceneObject.Components.Any(static c => c.GetType().Name.Contains("Binding")));
        Assert.Empty(fixedTexts.Select(text => $"{text.SceneObject.Path}: {text.Content}"));
    }

    static bool IsShown(Transform? t) => t == null || (t.SceneObject.ActiveSelf && IsShown(t.Parent));

    [Theory]
    [MemberData(nameof(Windows))]
    public void A_window_can_be_drawn_without_the_game(string window)
    {
        if (window.Contains("Debug"))
            return;   // their components are the developers', who are not here
        Component.Waking = null;   // as when nobody has started the game
        Assert.True(Drawables.Open(window));
        GameLoop.Play(0.1);
        Assert.Empty(Errors);
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void Whatever_can_be_clicked_is_heard(string window)
    {
        var silent = Assets.Template(window)!.GetAllInChildren<Selectable>(includeInactive: true)
            .Where(c => c is Button or Toggle or Slider or Dropdown && c.Get<UIButtonSound>() == null && c.Get<UIBoolButtonSoundBinding>() == null);
        Assert.Empty(silent.Select(c => c.SceneObject.Path));
    }
}
