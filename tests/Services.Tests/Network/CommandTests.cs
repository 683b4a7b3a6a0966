/*
 * Sends single commands through a NetworkService to a server on this machine and looks at what
 * comes back. It covers the round trip of a save, failures in the middle of a command, the queue
 * in which commands wait, and the address that a question is turned into. Server trouble arrives
 * as a NetResult with an Error and not as an exception, whereas cancelling a command cancels its
 * task. The tests that talk to the server sign in with Connect first; the one about the address
 * only builds a request.
 */
using System.IO;
using System.Linq;
using System.Threading;
using Engine;
using GameServer;
using Services.Network;

namespace Services.Tests.Network;

public sealed class CommandTests : NetworkTest
{
    [Fact]
    public void A_save_goes_to_the_server_and_comes_back_as_it_was()
    {
        var network = Connect();
        var path = WriteSave("what was played");
        // Having no save yet is an error in the result, but it is not reported as a failure to
        // NonFatal.
        Assert.Equal(NetworkErrorCode.NoSave, Play(network.SendAsync(new CommandSaveGameMetaGet())).Error!.Code);
        Assert.Empty(NonFatal);

        // The command takes the content of the file when it is made, so the overwriting on the
        // next line does not reach the server.
        var upload = new CommandSaveGameSet(new(3005, 90), path);
        File.WriteAllText(path, "played on");   // the server gets the state at which it was told to
        Assert.True(Play(network.SendAsync(upload)).IsSuccess);
        // Pending writes have to end before the folder is listed, or a temporary file could still
        // be on its way.
        Assert.True(DiskWriter.Finish(TimeSpan.FromSeconds(10)));
        Assert.Equal(["data"], Directory.GetFiles(Folder, "data*").Select(Path.GetFileName));

        var meta = Play(network.SendAsync(new CommandSaveGameMetaGet()));
        // 15 is the length in bytes of "what was played".
        Assert.Equal((new(3005, 90), 15), (meta.Progress, meta.Size));
        var steps = new List<TransferProgress>();
        var download = Play(network.SendAsync(new CommandSaveGameGet(meta), steps.Add));
        // The answer is there before the file is: Path may be read only after Writing has ended
        // with true.
        Assert.True(Play(download.Writing));
        Assert.Equal("what was played", File.ReadAllText(download.Path!));
        Assert.Equal(1, steps[^1].Fraction);

        // The download is compared with the hash in meta, so a changed hash makes the intact save
        // fail.
        meta.Hash = "another";
        Assert.Equal("Hash mismatch", Play(network.SendAsync(new CommandSaveGameGet(meta))).Error!.Message);
    }

    public static TheoryData<string> Commands => ["meta", "upload", "download", "link", "unlink"];

    [Theory, MemberData(nameof(Commands))]
    public void A_server_that_dies_in_the_middle_of_a_command_fails_only_that(string command)
    {
        var network = Connect();
        var path = WriteSave("what was played");
        // This upload puts a save on the server and yields the meta that the download case asks
        // for.
        var meta = Play(network.SendAsync(new CommandSaveGameSet(new(3005, 90), path)));
        foreach (var kind in (TroubleKind[])[TroubleKind.Drop, TroubleKind.DropLate, TroubleKind.Nonsense])
        {
            // Linking goes to the identity service and the rest to the cloud. Times: 1 makes each
            // trouble wear off with the command that it strikes, so the last attempt succeeds on
            // the same connection without signing in again.
            Server.Troubles.Add(new(command is "link" or "unlink" ? "/identity" : "/cloud", kind, Times: 1));
            Assert.True(Play(SendAsync()).IsFailed, kind.ToString());
        }
        // Whichever command failed, the local save must be whole, and no half-written file may lie
        // beside it.
        Assert.Equal("what was played", File.ReadAllText(path));
        Assert.True(DiskWriter.Finish(TimeSpan.FromSeconds(10)));
        Assert.False(File.Exists(path + ".tmp"));
        Assert.True(Play(SendAsync()).IsSuccess);

        async Task<NetResult> SendAsync() => command switch
        {
            "meta" => await network.SendAsync(new CommandSaveGameMetaGet()),
            "upload" => await network.SendAsync(new CommandSaveGameSet(new(3006, 91), path)),
            "download" => await network.SendAsync(new CommandSaveGameGet(meta)),
            "link" => await network.SendAsync(new CommandLinkAccount(new(SocialNetwork.Facebook, "anna", "Anna", "secret"))),
            _ => await network.SendAsync(new CommandUnlinkAccount(SocialNetwork.Facebook)),
        };
    }

    [Fact]
    public void Commands_that_wait_go_one_after_another_and_can_be_cancelled()
    {
        var network = Connect();
        // Slow answers keep the first command busy, so that the second and third are still waiting
        // when the second is cancelled.
        Server.Troubles.Add(new("/cloud/meta", TroubleKind.Slow, 0.1));
        using var second = new CancellationTokenSource();
        var ended = new List<int>();
        var first = FollowAsync(1, default);
        var cancelled = FollowAsync(2, second.Token);
        var third = FollowAsync(3, default);
        second.Cancel();
        // Checked without playing a frame: a waiting command ends as soon as its token is
        // cancelled.
        Assert.True(cancelled.IsCanceled);
        Play(Task.WhenAll(first, third));
        Assert.Equal([1, 3], ended);
        // Two requests for three commands, so the cancelled one did not reach the server.
        Assert.Equal(2, Server.Requests.Count(static path => path == "/cloud/meta"));

        async Task FollowAsync(int number, CancellationToken token)
        {
            await network.SendAsync(new CommandSaveGameMetaGet(), token: token);
            // Reached only if the command was not cancelled, since the await throws then; the list
            // therefore holds the order of completion.
            ended.Add(number);
        }
    }

    [Theory]
    [InlineData(404, true, false)]
    [InlineData(503, true, false)]
    [InlineData(400, false, true)]
    public void Failures_are_told_by_how_bad_they_are(int status, bool isFatal, bool isNonFatal)
    {
        var network = Connect();
        Server.Troubles.Add(new("/cloud", TroubleKind.Fail, status));
        var result = Play(network.SendAsync(new CommandSaveGameSet(new(1, 1), WriteSave("a"))));
        Assert.Equal((status, "As it was told to."), (result.Status, result.Error!.Message));
        // Exactly one of the two lists is filled: 404 and 503 count as fatal, 400 does not.
        Assert.Equal((isFatal, isNonFatal), (Fatal.Count > 0, NonFatal.Count > 0));
    }

    [Fact]
    public void Questions_keep_their_order_and_their_odd_letters()
    {
        var settings = new NetworkSessionSettings("a b&c=é", "1.2.0", 1234, ThisDevice);
        var request = new CommandServiceConfigGet(settings, "android").CreateHttpRequest("https://example.com:443");
        // The space becomes %20, & becomes %26 and = becomes %3D, as they would otherwise split
        // the question; é becomes its two UTF-8 bytes. Port 443 is the usual one for https and so
        // disappears from the address.
        Assert.Equal("https://example.com/config/user/1.0/config?app_name=a%20b%26c%3D%C3%A9&app_version=1.2.0&build=1234&platform=android", request.Uri.AbsoluteUri);
    }
}
