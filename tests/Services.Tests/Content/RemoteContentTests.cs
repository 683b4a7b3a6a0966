/*
 * Runs the download of content packs from end to end, against a game server that each test starts
 * on a folder of its own. Offer puts a zip and a catalogue into that folder; a test then updates
 * the catalogue, locates the pack that holds the room, downloads it and looks at Assets for the
 * result. GameLoop.Reset stands for a new start of the game, after which the catalogue has to be
 * updated again before a pack is in use. The cache folder and the server address are static
 * settings, so the constructor sets them before the test body runs.
 */
using System.IO;
using System.IO.Compression;
using System.Linq;
using System.Security.Cryptography;
using System.Threading;
using Engine;
using GameServer;
using Services.Content;
using Services.Network;

namespace Services.Tests.Content;

/// <summary>Content that comes after the game.</summary>
public sealed class RemoteContentTests : ServicesTest
{
    const string Room = "worlds/harbour";

    readonly GameServerHost _server;
    readonly string _serverFolder = Directory.CreateTempSubdirectory("restaurant-test-").FullName;

    public RemoteContentTests()
    {
        DataFolders.Cache = Path.Combine(Folder, "cache");
        // Started on a pool thread, so that blocking on Result does not hold the thread that its
        // continuations might need.
        _server = Task.Run(() => GameServerHost.StartAsync(folder: _serverFolder)).Result;
        NetworkSessionSettings.UsualServerAddress = _server.Address;
    }

    public override void Dispose()
    {
        // The address is static and would outlive the test, so it is cleared before the server
        // stops. The server ends before its folder is deleted.
        NetworkSessionSettings.UsualServerAddress = "";
        Task.Run(async () => await _server.DisposeAsync()).Wait();
        Directory.Delete(_serverFolder, recursive: true);
        base.Dispose();
    }

    [Fact]
    public void What_is_missing_comes_from_the_server_and_is_there_at_the_next_start_without_it()
    {
        var size = Offer((Room + ".xml", "<Object name=\"Harbour\"/>"));
        Play(RemoteContent.UpdateCatalogAsync());
        // A key that the catalogue does not list gives null, while the room, which it lists, gives
        // a pack.
        Assert.Null(RemoteContent.Locate("settings/ApplicationSettings"));
        Assert.False(Assets.Exists(Room));
        var download = RemoteContent.Download([RemoteContent.Locate(Room)!], CancellationToken.None);
        Play(download.Task);
        Assert.Equal(size, download.BytesDownloaded);
        Assert.Equal("Harbour", Assets.Template(Room)!.Name);

        GameLoop.Reset();
        NetworkSessionSettings.UsualServerAddress = "";
        Assert.False(Assets.Exists(Room));
        // Without an address the update still completes and returns 0, and there is no pack left
        // to fetch for the room.
        Assert.Equal(0, Play(RemoteContent.UpdateCatalogAsync()));
        Assert.Null(RemoteContent.Locate(Room));
    }

    [Fact]
    public void A_newer_pack_takes_the_place_of_the_old_one_with_the_next_start()
    {
        Offer((Room + ".xml", "<Object name=\"Old\"/>"));
        Play(RemoteContent.UpdateCatalogAsync());
        Play(RemoteContent.Download([RemoteContent.Locate(Room)!], CancellationToken.None).Task);
        Offer((Room + ".xml", "<Object name=\"New\"/>"));
        // The first start still has Old: the update takes the pack from the cache, and RenewAsync
        // fetches the newer one without changing the running game. The second start finds New, and
        // the third shows that renewing again alters nothing.
        foreach (var name in (string[])["Old", "New", "New"])
        {
            GameLoop.Reset();
            Play(RemoteContent.UpdateCatalogAsync());
            Assert.Equal(name, Assets.Template(Room)!.Name);
            Play(RemoteContent.RenewAsync(CancellationToken.None));
            Assert.Equal(name, Assets.Template(Room)!.Name);
        }
        // One entry means that the old pack was removed when the new one took over.
        Assert.Single(Directory.GetFileSystemEntries(Path.Combine(DataFolders.Cache, "packs")));
    }

    [Theory]
    [InlineData("changed", Room + ".xml")]
    [InlineData("", "../../preferences.xml")]
    [InlineData("", "worlds/harbour.dll")]
    public void A_pack_that_is_not_what_it_should_be_leaves_nothing_behind(string change, string file)
    {
        MainThread.Enter();
        Offer((file, "<Object/>"));
        if (change != "")
        {
            var pack = Directory.GetFiles(Path.Combine(_serverFolder, "content"), "*.zip").Single();
            var bytes = File.ReadAllBytes(pack);
            // One flipped bit keeps the length but no longer fits the hash in the catalogue, so
            // the size alone could not reveal it. The other two cases have a proper hash and fail
            // for the path of their entry.
            bytes[^1] ^= 1;
            File.WriteAllBytes(pack, bytes);
        }
        Play(RemoteContent.UpdateCatalogAsync());
        Assert.Throws<InvalidDataException>(() => Play(RemoteContent.Download([RemoteContent.Locate(Room)!], CancellationToken.None).Task));
        Assert.False(Assets.Exists(Room));
        Assert.False(File.Exists(Path.Combine(Folder, "preferences.xml")));
        GameLoop.Reset();
        Play(RemoteContent.UpdateCatalogAsync());
        Assert.False(Assets.Exists(Room));
    }

    [Fact]
    public void A_download_that_breaks_off_can_be_tried_again()
    {
        Offer((Room + ".xml", "<Object/>"));
        Play(RemoteContent.UpdateCatalogAsync());
        var pack = RemoteContent.Locate(Room)!;
        // The trouble strikes one request only, so the same pack object can be used for the second
        // attempt.
        _server.Troubles.Add(new("/content", TroubleKind.DropLate, Times: 1));
        Assert.ThrowsAny<Exception>(() => Play(RemoteContent.Download([pack], CancellationToken.None).Task));
        Play(RemoteContent.Download([pack], CancellationToken.None).Task);
        Assert.True(Assets.Exists(Room));
    }

    /// <summary>Offers a single pack, in which the server says that the room is.</summary>
    long Offer(params (string Path, string Content)[] files)
    {
        using var packed = new MemoryStream();
        // The archive writes its directory of entries when it is disposed, so this block has to
        // end before the bytes are read. leaveOpen keeps the stream usable after that.
        using (var archive = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
            foreach (var (path, content) in files)
                using (var text = new StreamWriter(archive.CreateEntry(path).Open()))
                    text.Write(content);
        var hash = Convert.ToHexStringLower(SHA256.HashData(packed.ToArray()));
        var folder = Directory.CreateDirectory(Path.Combine(_serverFolder, "content")).FullName;
        File.WriteAllBytes(Path.Combine(folder, hash + ".zip"), packed.ToArray());
        // The keys name the room whatever files are packed, so that a pack with a wrong entry can
        // still be located and downloaded. Writing the catalogue anew withdraws an earlier pack,
        // though its zip stays in the folder.
        File.WriteAllText(Path.Combine(folder, "catalog.json"), $$"""[{ "name": "harbour", "size": {{packed.Length}}, "hash": "{{hash}}", "keys": ["{{Room}}"] }]""");
        return packed.Length;
    }
}
