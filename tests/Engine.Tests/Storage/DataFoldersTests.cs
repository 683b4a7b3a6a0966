using System.IO;

namespace Engine.Tests;

public sealed class DataFoldersTests : EngineTest
{
    [Fact]
    public void Where_no_folder_can_be_made_all_starts_share_one_that_passes()
    {
        var former = DataFolders.Cache;
        var inTheWay = Path.GetTempFileName();
        try
        {
            DataFolders.Cache = Path.Combine(inTheWay, "one");
            var first = DataFolders.Cache;
            DataFolders.Cache = Path.Combine(inTheWay, "other");
            Assert.Equal(first, DataFolders.Cache);
            Assert.StartsWith(Path.GetTempPath(), first, StringComparison.Ordinal);
        }
        finally
        {
            DataFolders.Cache = former;
            File.Delete(inTheWay);
        }
    }
}
