using System.IO;

namespace Engine.Tests.Storage;

public class PreferencesTests : EngineTest
{
    readonly string _former = DataFolders.Player;

    public PreferencesTests() => DataFolders.Player = Directory.CreateTempSubdirectory("restaurant-test-").FullName;

    static string PathOf(string name) => Path.Combine(DataFolders.Player, name);

    public override void Dispose()
    {
        Directory.Delete(DataFolders.Player, true);
        DataFolders.Player = _former;
        base.Dispose();
    }

    [Theory]
    [InlineData("")]
    [InlineData("{ \"volume\": ")]
    [InlineData("[1, 2]")]
    public void A_torn_file_is_mended_from_the_one_before_it(string torn)
    {
        foreach (var volume in (int[])[1, 2])
        {
            Preferences.Set("volume", volume);
            Preferences.Save();
            DiskWriter.Finish(TimeSpan.FromSeconds(30));
        }
        for (var start = 0; start < 2; start++)
        {
            File.WriteAllText(PathOf("preferences.json"), torn);
            Preferences.Reload();
            Assert.Equal(1, Preferences.GetInt("volume"));
            Preferences.Save();
            Preferences.Reload();
            Assert.Equal(1, Preferences.GetInt("volume"));
        }
        Assert.Empty(Errors);
    }

    /// <summary>Accounts lie in there too.</summary>
    [Fact]
    public void A_file_that_cannot_be_read_for_a_moment_is_not_written_over()
    {
        Preferences.Set("volume", 1);
        Preferences.Save();
        DiskWriter.Finish(TimeSpan.FromSeconds(30));
        using (new FileStream(PathOf("preferences.json"), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Preferences.Reload();
            Assert.False(Preferences.Has("volume"));
        }
        Preferences.Set("volume", 2);
        Preferences.Save();
        Preferences.Reload();
        Assert.Equal(1, Preferences.GetInt("volume"));
    }
}
