/*
 * Checks where settings come from, what replaces a missing file, and that AutoIDs counts up. Each
 * test points DataFolders.Content at a temporary folder of its own; Dispose puts the old path
 * back, makes Assets forget what was loaded and deletes the folder, so that no test sees the
 * settings of another.
 */
using System.IO;
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public sealed class SettingsTests : ToolkitTest, IDisposable
{
    readonly string _content = DataFolders.Content;
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public SettingsTests() => DataFolders.Content = _folder;

    public void Dispose()
    {
        DataFolders.Content = _content;
        Assets.Forget();
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void Missing_settings_warn_once_and_give_defaults()
    {
        var settings = CookingSettings.Instance;

        Assert.Same(settings, CookingSettings.Instance);
        // Pans keeps the 3 of its field initializer, and OnInitialize has run once even though
        // there was no file.
        Assert.Equal((3, 1), (settings.Pans, settings.Initialized));
        Assert.Single(Logged, line => line.Kind == LogKind.Warning);
    }

    [Fact]
    public void Settings_stand_in_content_under_their_name()
    {
        // Must be written before the first use of Instance, which loads the file named after the
        // type.
        File.WriteAllText(Path.Combine(_folder, "CookingSettings.xml"), """<CookingSettings pans="7" />""");

        Assert.Equal((7, 1), (CookingSettings.Instance.Pans, CookingSettings.Instance.Initialized));
        Assert.DoesNotContain(Logged, line => line.Kind == LogKind.Warning);
    }

    [Fact]
    public void Numbers_are_handed_out_once()
    {
        var ids = new AutoIDs();

        Assert.Equal((1u, 2u), (ids.GenerateID(), ids.GenerateID()));
    }
}

public sealed class CookingSettings : SettingsAssetSingleton<CookingSettings>
{
    [Authored] public int Pans = 3;

    public int Initialized;

    protected override void OnInitialize() => Initialized++;
}
