using System.Linq;
using Engine;
using SVCore;

namespace Game.Tests.Ui;

public sealed class WindowTests : GameTest
{
    public static TheoryData<string> Windows => [.. Assets.PathsIn("templates/windows")];

    [Theory]
    [MemberData(nameof(Windows))]
    public void Whatever_can_be_clicked_is_heard(string window)
    {
        var silent = Assets.Template(window)!.GetAllInChildren<Selectable>(includeInactive: true)
            .Where(c => c is Button or Toggle or Slider or Dropdown && c.Get<UIButtonSound>() == null && c.Get<UIBoolButtonSoundBinding>() == null);
        Assert.Empty(silent.Select(c => c.SceneObject.Path));
    }
}
