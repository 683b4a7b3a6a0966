/*
 * Gives each test a game server of its own and the means to start games against it. StartGame runs
 * a small tree of nodes around a NetworkService and collects its errors, Connect also signs in,
 * and End takes the whole tree down. Games that follow one another in a test share the server, the
 * device and the error lists, which is how a test plays a restart.
 */
using System.IO;
using GameServer;
using Services.Network;
using SVCore;

namespace Services.Tests.Network;

/// <summary>A game server on this machine, and small games that talk to it.</summary>
public abstract class NetworkTest : ServicesTest
{
    protected readonly GameServerHost Server = Task.Run(() => GameServerHost.StartAsync()).Result;
    /// <summary>
    /// The lists are not emptied between games, so a test with several games sees the errors of
    /// them all.
    /// </summary>
    protected readonly List<(int Status, NetworkError? Error)> Fatal = [], NonFatal = [];

    sealed class Root : UpdateNode
    {
        public NetworkService Network { get; } = new();

        protected override void OnConstruct() => AddNode(Network);
    }

    /// <summary>A device that remembers its name as long as the test runs.</summary>
    protected sealed class Device : IDeviceIdProvider
    {
        public string Id { get; private set; } = Guid.NewGuid().ToString();

        public string GetDeviceId(bool regenerate) => regenerate ? Id = Guid.NewGuid().ToString() : Id;

        /// <summary>
        /// Without a user id from the account, the device keeps the one it has.
        /// </summary>
        public void BindAccount(bool hasSocial, string accountId, string? localUserId) => Id = localUserId ?? Id;
    }

    protected Device ThisDevice { get; set; } = new();

    /// <summary>A game that has not asked for the server yet.</summary>
    protected NetworkService StartGame()
    {
        var root = new Root();
        Play(NodeLifecycle.RunAsync(root));
        // Subscribed before the caller can initialize the network, so that errors of the very
        // first attempt are caught too.
        root.Network.FatalErrors.Subscribe(Fatal.Add);
        root.Network.NonFatalErrors.Subscribe(NonFatal.Add);
        return root.Network;
    }

    /// <summary>
    /// Only null means the test server. An empty address is passed on as it is, which lets a test
    /// play a game without a server.
    /// </summary>
    protected NetworkSessionSettings Settings(string? address = null) =>
        new NetworkSessionSettings("com.example.restaurant", "1.2.0", 1234, ThisDevice).WithAutoLoginPolicy(SocialAutoLoginPolicy.NoAuth).WithServerAddress(address ?? Server.Address);

    /// <summary>A game whose player is signed in.</summary>
    protected NetworkService Connect()
    {
        var network = StartGame();
        Assert.True(Play(network.InitializeNetworkAsync(Settings())));
        return network;
    }

    /// <summary>
    /// Disposes the root and not just the service, as the root is what StartGame set running.
    /// </summary>
    protected static void End(NetworkService network) => network.Parent!.Dispose();

    protected string WriteSave(string content)
    {
        var path = Path.Combine(Folder, "data");
        File.WriteAllText(path, content);
        return path;
    }

    public override void Dispose()
    {
        // Waits on a pool thread until the server has stopped; the base class cleans up
        // afterwards.
        Task.Run(async () => await Server.DisposeAsync()).Wait();
        base.Dispose();
    }
}
