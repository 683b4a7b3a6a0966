/*
 * Checks how settings are found, named, replaced and listed. Write points the content folder at a
 * temporary one, stores a file there and calls Assets.Forget, so that the next access reads what
 * was just written. Dispose puts the static folder back before it deletes the temporary one.
 */
using System.IO;
using System.Linq;
using Engine;
using Varnholt.AppModules;
using Varnholt.AppModules.Settings.Application;

namespace Framework.Tests.Settings;

public class SettingsTests : FrameworkTest
{
    public sealed class SnackSettings : SettingsRootNodeSingleton<SnackSettings>
    {
        public int Price;
    }

    sealed class Entry(string name) : SimpleModuleNode
    {
        public override string NodeName => name;
    }

    /// <summary>
    /// Taken before a test can call Write, as DataFolders.Content is static and would otherwise
    /// keep pointing at a deleted folder.
    /// </summary>
    readonly string _formerContent = DataFolders.Content;
    readonly string _folder = Directory.CreateTempSubdirectory("restaurant-test-").FullName;

    public override void Dispose()
    {
        base.Dispose();
        DataFolders.Content = _formerContent;
        Directory.Delete(_folder, true);
    }

    void Write(string file, string text)
    {
        DataFolders.Content = _folder;
        Directory.CreateDirectory(Path.Combine(_folder, "settings"));
        File.WriteAllText(Path.Combine(_folder, "settings", file), text);
        Assets.Forget();
    }

    [Fact]
    public void The_game_knows_its_version_its_build_and_its_rules()
    {
        var settings = ApplicationSettings.Instance!;
        Assert.Same(settings, ApplicationSettings.Instance);
        Assert.Matches(@"^\d+\.\d+\.\d+$", settings.Version);
        Assert.True(settings.BuildNumber > 0);
        Assert.StartsWith("https://", settings.Policy!.PrivacyPolicyLink);
        Assert.Equal(App.Identifier, settings.StoreIdentifier);
        Assert.Equal("Application", settings.NodeName);
        Assert.Equal(["Android", "iOS", "Policy"], settings.SubNodes.Select(n => n!.NodeName));
        Assert.True(File.Exists(Path.Combine(DataFolders.Content, "..", settings.EditorAssetPath)));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Missing_settings_are_looked_for_again_at_each_access()
    {
        Write("other.xml", "<SnackSettings price=\"9\"/>");
        // The root element has the right type but the file has another name, so nothing is found.
        // This null must not be remembered, as the next access has to find the new file.
        Assert.Null(SnackSettings.Instance);
        Write("SnackSettings.xml", "<SnackSettings price=\"3\"/>");
        Assert.Equal(3, SnackSettings.Instance!.Price);
    }

    [Fact]
    public void Settings_loaded_in_another_way_count_until_they_are_replaced()
    {
        Write("cheap.xml", "<SnackSettings price=\"1\"/>");
        Write("dear.xml", "<SnackSettings price=\"5\"/>");
        var cheap = Assets.Load<SnackSettings>("settings/cheap");
        var dear = Assets.Load<SnackSettings>("settings/dear");
        // The first instance loaded becomes the current one, and loading a second does not
        // displace it; the assignment below does.
        Assert.Same(cheap, SnackSettings.Instance);
        SnackSettings.Instance = dear;
        Assert.Same(dear, SnackSettings.Instance);
    }

    /// <summary>
    /// The part after the last dot is taken, then a closing "Settings" is cut, in capitals or not:
    /// SettingsOfsettings gives SettingsOf. "Settings" alone leaves an empty name, and a dot in
    /// first place cuts nothing.
    /// </summary>
    [Theory]
    [InlineData("ApplicationSettings", "Application")]
    [InlineData("Varnholt.Tools.NetworkModuleSettings", "NetworkModule")]
    [InlineData("SettingsOfsettings", "SettingsOf")]
    [InlineData("Settings", "")]
    [InlineData("Weather", "Weather")]
    [InlineData(".hidden", ".hidden")]
    public void Entries_are_called_by_the_type_without_its_ending(string type, string name) =>
        Assert.Equal(name, ModuleRootNode.TrimNodeName(type));

    [Fact]
    public void The_list_of_settings_is_sorted_holds_each_once_and_tells_every_change()
    {
        var changes = 0;
        ModuleRootNode.OnNodesChanged = () => changes++;
        var (a, b) = (new Entry("A"), new Entry("B"));
        ModuleRootNode.Register(b);
        ModuleRootNode.Register(a);
        ModuleRootNode.Register(a);
        Assert.Equal([a, b], ModuleRootNode.RootNodes);
        ModuleRootNode.Unregister(b);
        Assert.Equal([a], ModuleRootNode.RootNodes);
        // Three calls to Register and one to Unregister: the repeated one for a adds no entry but
        // still counts as a change.
        Assert.Equal(4, changes);
    }
}
