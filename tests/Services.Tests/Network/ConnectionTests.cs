/*
 * Checks how a game finds its server, signs in, and copes when the server is missing, troubled,
 * closed or forgetful. Tests of a failing start call StartGame and InitializeNetworkAsync
 * themselves, because Connect asserts that signing in succeeds. What the server is to do wrong has
 * to be set before the call that should meet it. The outcome is read on both sides: from results
 * and the Fatal list in the game, and from Server.Requests, which holds the paths in the order in
 * which they came.
 */
using System.IO;
using System.Linq;
using Engine;
using GameServer;
using Services.Network;

namespace Services.Tests.Network;

public sealed class ConnectionTests : NetworkTest
{
    [Fact]
    public void The_first_start_makes_an_account_and_the_next_one_opens_it()
    {
        var network = Connect();
        var account = network.AccountId.Value;
        Assert.Equal(Server.Accounts.All.Single().Id, account);
        End(network);

        // The second game has to read the account from what was stored, not from memory.
        Preferences.Reload();
        network = Connect();
        Assert.Equal(account, network.AccountId.Value);
        // The second start opens the account with authAccount instead of creating one, so the
        // server still has just one.
        Assert.Contains("/identity/authAccount", Server.Requests);
        Assert.Single(Server.Accounts.All);
        Assert.Empty(Fatal);
    }

    [Theory]
    [InlineData("", "no server at all")]
    [InlineData("http://127.0.0.1:9", "nobody listens there")]
    [InlineData("http://example.com", "others could listen")]
    [InlineData("no address", "nonsense")]
    public void Without_a_server_the_game_tries_at_most_once(string address, string why)
    {
        var network = StartGame();
        // Sent before there is a connection, so it waits. It has to end as failed once the start
        // is given up, and must not hang.
        var waiting = network.SendAsync(new CommandSaveGameMetaGet());
        Assert.False(Play(network.InitializeNetworkAsync(Settings(address))), why);
        Assert.True(Play(waiting).IsFailed);
        // Counts the log lines that begin with a path, one for a request. The reason is only
        // passed along to show up if an assertion fails.
        Assert.True(Logged.Count(static line => line.Text.StartsWith("[Network] /", StringComparison.Ordinal)) <= 1, why);
        Assert.Equal(NetworkErrorCode.ServerUnavailable, Fatal[^1].Error!.Code);
    }

    [Theory]
    [InlineData("/config", TroubleKind.Fail, 500)]
    [InlineData("/config", TroubleKind.Nonsense, 0)]
    [InlineData("/config", TroubleKind.Drop, 0)]
    [InlineData("/config", TroubleKind.Redirect, 0)]
    [InlineData("/config", TroubleKind.Huge, 200)]
    [InlineData("/config", TroubleKind.Slow, 1000)]
    [InlineData("/identity", TroubleKind.Fail, 500)]
    [InlineData("/identity", TroubleKind.Nonsense, 0)]
    [InlineData("/identity", TroubleKind.DropLate, 0)]
    public void A_server_in_trouble_is_given_up_after_one_attempt(string path, TroubleKind kind, double amount)
    {
        // For Fail the amount is the HTTP status that the server answers with.
        Server.Troubles.Add(new(path, kind, amount));
        var network = StartGame();
        Assert.False(Play(network.InitializeNetworkAsync(Settings())));
        var asked = Server.Requests;
        // The troubled request has to be the last one: when /config fails, the game must not go on
        // to /identity.
        Assert.StartsWith(path, asked[^1]);
        Assert.Single(asked, request => request.StartsWith(path, StringComparison.Ordinal));
        // While the server recovers, the game answers by itself.
        Assert.True(Play(network.SendAsync(new CommandSaveGameMetaGet())).IsFailed);
        Assert.Equal(asked, Server.Requests);
    }

    [Theory]
    [InlineData(true, NetworkErrorCode.Maintenance)]
    [InlineData(false, NetworkErrorCode.UpdateRequired)]
    public void The_server_says_when_it_is_closed(bool isMaintained, int code)
    {
        (Server.Maintenance, Server.UpdateRequired) = (isMaintained, !isMaintained);
        Assert.False(Play(StartGame().InitializeNetworkAsync(Settings())));
        // Two errors in this order: the server's own reason, which comes in an ordinary answer
        // with status 200, and then the general one with 502.
        Assert.Equal([(200, code), (502, NetworkErrorCode.ServerUnavailable)], Fatal.Select(static each => (each.Status, each.Error!.Code)));
    }

    [Fact]
    public void A_token_never_goes_where_others_can_listen()
    {
        // Only the cloud service is placed at a plain http address on another host; the others
        // stay on the test server, so signing in works.
        Server.PlaceOf = part => part == "CloudSave" ? new("http://example.com") : new(Server.Address);
        var network = Connect();
        Assert.False(network.TryGetServiceUrl(ServiceNames.CloudSave, out _));
        Assert.True(Play(network.SendAsync(new CommandSaveGameMetaGet())).IsFailed);
    }

    [Fact]
    public void A_token_that_became_too_old_is_exchanged_and_the_command_sent_again()
    {
        var network = Connect();
        Server.Accounts.EndTokens();
        // Both commands are sent before either is awaited. The upload meets the ended token while
        // the second command waits behind it.
        var upload = network.SendAsync(new CommandSaveGameSet(new(3005, 90), WriteSave("what was played")));
        var next = network.SendAsync(new CommandSaveGameMetaGet());
        Assert.True(Play(upload).IsSuccess);
        Assert.Equal(new(3005, 90), Play(next).Progress);
        // The upload is refused, the token is exchanged and the upload is sent again. The waiting
        // command goes out only after that, and only once.
        Assert.Equal(["/cloud/upload", "/identity/refreshToken", "/cloud/upload", "/cloud/meta"], Server.Requests[^4..]);
    }

    [Fact]
    public void An_account_that_the_server_has_lost_is_made_anew()
    {
        var network = Connect();
        Server.Accounts.Forget();
        // The result does not matter here; the command lets the service find out that its account
        // is gone.
        Play(network.SendAsync(new CommandSaveGameMetaGet()));
        Assert.True(Play(network.EnsureConnectedAsync()));
        Assert.Equal(Server.Accounts.All.Single().Id, network.AccountId.Value);
    }

    [Fact]
    public void Secrets_are_neither_logged_nor_kept_in_clear()
    {
        var network = Connect();
        var account = Server.Accounts.All.Single();
        // The trouble has no limit, so the exchange of the ended token keeps breaking off, which
        // drives the game through its error messages, where a secret could slip out.
        Server.Troubles.Add(new("/identity", TroubleKind.DropLate));
        Server.Accounts.EndTokens();
        Play(network.SendAsync(new CommandSaveGameMetaGet()));
        PlayFrames(5);
        // The files are read below, so everything still to be written has to be on disk first.
        Assert.True(DiskWriter.Finish(TimeSpan.FromSeconds(30)));
        // The server's token and the game's are both searched for, since they may differ after an
        // exchange whose answer was lost.
        string[] secrets = [account.AccessToken, network.AccessToken];
        var written = string.Join('\n', Logged.Select(static line => line.Text + line.Stack)) + string.Concat(Directory.GetFiles(Folder).Select(File.ReadAllText));
        Assert.All(secrets, secret => Assert.DoesNotContain(secret, written));
        // Windows has no such file modes, and the call would throw there. Elsewhere only the owner
        // may read and write the key.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Path.Combine(Folder, "key")));
    }
}
