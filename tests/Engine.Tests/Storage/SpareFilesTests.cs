using System.IO;

namespace Engine.Tests.Storage;

public sealed class SpareFilesTests : EngineTest
{
    readonly string _former = DataFolders.Cache;

    public SpareFilesTests() => DataFolders.Cache = Directory.CreateTempSubdirectory("restaurant-test-").FullName;

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(DataFolders.Cache, recursive: true);
        DataFolders.Cache = _former;
    }

    [Fact]
    public void Pictures_and_sounds_are_kept_only_while_the_disk_has_plenty_of_room()
    {
        Assert.True(SpareFiles.TryWrite(Path.Combine(SpareFiles.Sounds, "bell"), [1, 2]));
        SpareFiles.RoomForOthers = long.MaxValue - 1;
        Assert.False(SpareFiles.TryWrite(Path.Combine(SpareFiles.Sounds, "knock"), [1, 2]));
        Assert.Equal([Path.Combine(SpareFiles.Sounds, "bell")], Directory.GetFiles(SpareFiles.Sounds));
    }
}
