using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Text;
using System.Text.Json;
using Engine;
using GameServer;
using Services.Analytics;

namespace Services.Tests.Analytics;

/// <summary>The game's own collection, and a server that takes what it sends, or does not.</summary>
public sealed class CollectionTests : ServicesTest
{
    const int NoAnswer = 0, Silence = -1;
    const int LongestSilence = 30;   // seconds that the game waits for an answer

    readonly GameServerHost _server = Task.Run(() => GameServerHost.StartAsync()).Result;

    double _silentUntil;

    string EventFile => Path.Combine(Folder, "TRK", "a");

    /// <summary>The status with which each post was answered, and the numbers of the events in it.</summary>
    IEnumerable<(int Status, string Uid, int Number)> Arrived => _server.Collected.SelectMany(static post => post.Payload.GetProperty("events").EnumerateArray(),
        static (post, one) => (post.Status, one.GetProperty("uid").GetString()!, JsonDocument.Parse(one.GetProperty("parameters").GetString()!).RootElement.GetProperty("number").GetInt32()));

    public override void Dispose()
    {
        Task.Run(async () => await _server.DisposeAsync()).Wait();
        base.Dispose();
    }

    [Fact]
    public void In_an_hour_with_a_moody_server_no_event_is_lost_or_doubled()
    {
        int[] moods = [200, 500, NoAnswer, 404, Silence, 412, 200, Silence, 500, NoAnswer];
        var (random, tracked) = (new System.Random(7), 0);
        Start();
        for (var second = 0; second < 3600; second++)
        {
            SetMood(moods[second / 45 % moods.Length]);
            while (random.Next(4) == 0)
                Track(tracked++);
            if (second == 1800)
            {
                GameLoop.Reset();   // the player closes the game in the middle of it, and opens it again
                Log.Written += Logged.Add;
                Start();
            }
            PlaySecond();
        }
        SetMood(200);
        for (var second = 0; second < 60; second++)
            PlaySecond();

        Assert.Empty(Errors);
        Assert.InRange(tracked, 1000, 1500);
        var events = Arrived.GroupBy(static one => one.Uid).ToArray();
        Assert.Equal(Enumerable.Range(0, tracked), events.Select(static sent => sent.First().Number).Order());
        Assert.All(events, static sent => Assert.Equal(1, sent.Count(static one => one.Status is 200 or 404 or 412)));
        Assert.Equal([0, 200, 404, 412, 500], _server.Collected.Select(static post => post.Status).Distinct().Order());
        Assert.False(TRKSDK.Events.HasPendingEvents);
    }

    [Fact]
    public void A_payload_says_what_happened_with_which_configuration_and_nothing_else()
    {
        TRKSDK.SetBalanceId("spring");
        TRKSDK.SetProperty("AB_Look", 3);
        Start();
        TRKSDK.LevelEnd(12, 2, true, 1, 0);
        for (var second = 0; second < 12; second++)
            PlaySecond();

        var payload = _server.Collected.Single().Payload;
        Assert.Equal(["apiKey", "trkId", "device", "userId", "events", "userProperties"], payload.EnumerateObject().Select(static part => part.Name));
        Assert.Equal(JsonValueKind.Null, payload.GetProperty("userId").ValueKind);
        Assert.Equal("""{"TRK_Balance":"spring","AB_Look":3}""", payload.GetProperty("userProperties").GetString());
        var ended = payload.GetProperty("events")[0];
        Assert.Equal("""{"level":12,"attempt":2,"result":true,"boosters":1,"continuations":0,"trk_balance":"spring"}""", ended.GetProperty("parameters").GetString());
        Assert.Equal(("trk_level_end", "2030-06-03T09:00:00Z"), (ended.GetProperty("name").GetString(), ended.GetProperty("time").GetString()));
    }

    [Fact]
    public void A_queue_that_is_full_drops_the_oldest()
    {
        for (var i = 0; i <= 500; i++)
            Track(i);
        Assert.Equal((451, """{"number":50,"trk_balance":""}"""), (TRKSDK.Events.GrabPendingEvents().Count, TRKSDK.Events.GrabPendingEvents()[0].Parameters));
    }

    [Fact]
    public void On_the_disk_nobody_can_read_who_the_player_is_and_what_he_has_bought()
    {
        Start();
        TRKSDK.SetUserId("account-of-anna");
        TRKSDK.SetProperty("letter", "anna@example.com");
        TRKSDK.Purchase(3, "gems_10", 1.99, "order-77", "receipt-of-anna", false);
        DiskWriter.Finish(TimeSpan.FromSeconds(30));
        var files = Directory.GetFiles(Folder, "*", SearchOption.AllDirectories);
        Assert.Contains(EventFile, files);
        Assert.All(files, static file => Assert.DoesNotContain("anna", Encoding.Latin1.GetString(File.ReadAllBytes(file))));

        GameLoop.Reset();
        Assert.Equal("account-of-anna", TRKSDK.UserId);
        Assert.Single(TRKSDK.Events.GrabPendingEvents());
    }

    [Fact]
    public void A_disk_that_takes_nothing_costs_one_line_in_the_log()
    {
        File.WriteAllText(Path.Combine(Folder, "TRK"), "where the folder would be");
        Start();
        for (var i = 0; i < 20; i++)
        {
            Track(i);
            DiskWriter.Finish(TimeSpan.FromSeconds(30));
        }
        for (var second = 0; second < 12; second++)
            PlaySecond();
        Assert.Empty(Errors);
        Assert.Single(Logged, static line => line.Kind == LogKind.Warning);
        Assert.Equal(20, Arrived.Count());
    }

    [Theory]
    [InlineData("")]
    [InlineData("no secret that anybody has locked")]
    public void A_damaged_queue_begins_anew(string content)
    {
        Directory.CreateDirectory(Path.Combine(Folder, "TRK"));
        File.WriteAllText(EventFile, content);
        Track(1);
        Assert.Single(TRKSDK.Events.GrabPendingEvents());
    }

    void Start()
    {
        _silentUntil = 0;
        TRKSDK.Init("key", "RST", _server.Address);
    }

    static void Track(int number) => TRKSDK.TrackEvent("something", new() { ["number"] = number });

    void SetMood(int mood)
    {
        _server.Troubles.Clear();
        if (mood == Silence)
            _server.Troubles.Add(new("/api", TroubleKind.Slow, 1000));
        else
            _server.CollectionStatus = mood;
    }

    /// <summary>The server answers within the second, or takes the post and says nothing until the game gives up. Only that needs real time.</summary>
    void PlaySecond()
    {
        var wasSending = TRKSDK.IsSending;
        GameLoop.Tick(0.5);
        GameLoop.Tick(0.5);
        if (TRKSDK.IsSending && !wasSending && _server.Troubles.Count > 0)
        {
            WaitUntil(() => _server.Troubles[0].Times < int.MaxValue);
            _silentUntil = Time.BootSeconds + LongestSilence;
        }
        if (Time.BootSeconds >= _silentUntil)
            WaitUntil(static () => !TRKSDK.IsSending);
    }

    static void WaitUntil(Func<bool> condition)
    {
        for (var patience = Stopwatch.StartNew(); !condition(); GameLoop.Tick(0))
            Assert.True(patience.Elapsed < TimeSpan.FromMinutes(1), "Game and server do not find each other.");
    }
}
