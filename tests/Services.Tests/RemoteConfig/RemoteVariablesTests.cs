using System.IO;
using System.Linq;
using Engine;
using GameServer;
using Services.Network;
using Services.RemoteConfig;

namespace Services.Tests.RemoteConfig;

/// <summary>Values that are changed while the game runs.</summary>
public sealed class RemoteVariablesTests : ServicesTest, IRemoteValuesProxy
{
    readonly GameServerHost _server = Task.Run(() => GameServerHost.StartAsync()).Result;
    readonly List<object?> _sizes = [];

    public override void Dispose()
    {
        (NetworkSessionSettings.UsualServerAddress, RemoteConfigDocument.FileName) = ("", null);
        Task.Run(async () => await _server.DisposeAsync()).Wait();
        base.Dispose();
    }

    IReadOnlyDictionary<string, object> IRemoteValuesProxy.GetDefaults() => new Dictionary<string, object> { ["Size"] = 1 };

    void IRemoteValuesProxy.OnConfigUpdated(IRemoteValuesProvider provider) => _sizes.Add(provider.TryGetValue("Size", typeof(int), out var size) ? size : null);

    [Fact]
    public void Changes_at_the_server_reach_the_running_game()
    {
        NetworkSessionSettings.UsualServerAddress = _server.Address;
        _server.Variables = """{ "Size": 2, "Colour": "2026-01-01T00:00:00Z" }""";
        Start();
        WaitForValues(1);
        Assert.True(RemoteVariablesManager.Instance.TryGetValue("Colour", typeof(string), out var colour));
        Assert.Equal("2026-01-01T00:00:00Z", colour);
        Assert.False(RemoteVariablesManager.Instance.TryGetValue("Shape", typeof(string), out _));

        _server.Variables = """{ "Size": 4294967299 }""";
        WaitForValues(2);
        _server.Variables = "{}";
        WaitForValues(3);
        Assert.Equal([2, 3, 1], _sizes);
    }

    [Theory]
    [InlineData("<html>Welcome to the hotel.</html>")]
    [InlineData("""{ "Size": 3, "Size": 4 }""")]
    [InlineData("""{ "Size": { "much": "too much" } }""")]
    [InlineData("[3]")]
    public void A_document_with_a_mistake_changes_nothing(string document)
    {
        var file = Path.Combine(Folder, "variables.json");
        File.WriteAllText(file, """{ "Size": 2 }""");
        RemoteConfigDocument.FileName = file;
        Start();
        WaitForValues(1);
        File.WriteAllText(file, document);
        PlayUntil(() => Logged.Exists(static line => line.Kind == LogKind.Warning), seconds: 1);
        File.WriteAllText(file, """{ "Size": 5 }""");
        WaitForValues(2);
        Assert.Equal([2, 5], _sizes);
    }

    [Fact]
    public void Without_an_answer_the_game_keeps_what_it_has()
    {
        NetworkSessionSettings.UsualServerAddress = _server.Address;
        _server.Troubles.Add(new("/variables", TroubleKind.Fail, 500));
        Start();
        PlayUntil(() => _server.Requests.Count(static path => path == "/variables") > 2, seconds: 1);
        Assert.Empty(_sizes);
        Assert.Empty(Errors);
    }

    void Start()
    {
        MainThread.Enter();   // the test runner has brought its own context along
        RemoteVariablesManager.RemoteValuesProxy = this;
        Play(RemoteVariablesManager.Instance.InitAsync());
        Play(RemoteVariablesManager.Instance.InitAsync());   // the start may try again
    }

    void WaitForValues(int count) => PlayUntil(() => _sizes.Count == count, seconds: 1);
}
