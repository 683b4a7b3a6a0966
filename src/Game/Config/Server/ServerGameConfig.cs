using System.IO;
using System.IO.Compression;
using Engine;
using Game.Startup;
using Newtonsoft.Json;
using Services;
using Services.Network;
using SVCore;

namespace Game.Config;

/// <summary>
/// Has the configuration of the game: the last one that the server has sent, else the one that comes with the game. Once there
/// is one, there always is.
/// </summary>
public sealed class ServerGameConfig : ServiceNode
{
    const string CacheFileName = "config";

    [InjectMark] readonly NetworkService _network = null!;
    readonly ReactiveValue<GameConfig?> _config = new();
    Task<GameConfig>? _reading;
    bool _isServerDue;   // it was asked before it was found, or did not answer

    static ServerGameConfig()
    {
        BaseProcessor.Register<ProcessorGameConfigHashGet>();
        BaseProcessor.Register<ProcessorGameConfigGet>();
    }

    public IReadOnlyReactiveValue<GameConfig?> GameConfig => _config;

    static string CachePath => Path.Combine(DataFolders.Player, CacheFileName);

    /// <summary>Takes what is on the disk, and then looks whether the server has a newer one, as soon as the network was started. What comes late is taken over while the game runs.</summary>
    /// <param name="status">Hears how far the download is.</param>
    /// <param name="runNetworkChecksInBackground">Does not wait for the server.</param>
    /// <param name="patience">Ends when nobody wants to wait for the server any longer.</param>
    /// <exception cref="TimeoutException">The server did not answer, or with something that cannot be used. What is on the disk is in force.</exception>
    public async Task UpdateConfig(StatusCallback? status = null, bool runNetworkChecksInBackground = false, Task? patience = null)
    {
        var reading = _reading ?? ReadFromDisk();
        _reading = null;
        await Wait.Work(reading);
        SetConfig(await reading);
        _isServerDue = !IsActive;
        if (_isServerDue)
            return;
        var asking = LoadFromNetwork(status);
        if (!runNetworkChecksInBackground)
            await (patience == null ? asking : Task.WhenAny(asking, patience));
        if (asking.IsCompleted)
            await asking;
        else
            IgnoreSilence(asking).Forget();
    }

    /// <summary>The start will ask for it in a moment, and other threads have time now.</summary>
    protected override void OnConstruct() => _reading = ReadFromDisk();

    protected override void OnActivated() => ActiveBag.Add(_network.State.Subscribe(_ => AskIfDue()));

    /// <summary>Asks a server again that has not answered yet, if it can be reached now.</summary>
    public void AskIfDue()
    {
        if (!_isServerDue || !IsActive || _network.State.Value != NetworkState.Authenticated)
            return;
        _isServerDue = false;
        IgnoreSilence(LoadFromNetwork(null)).Forget();
    }

    static Task<GameConfig> ReadFromDisk() => Task.Run(static () => ReadCache() ?? BuiltInConfig.Load());

    /// <summary>One that another build has made may lack what this one needs, and goes.</summary>
    static GameConfig? ReadCache()
    {
        if (!File.Exists(CachePath))
            return null;
        try
        {
            using var text = new StreamReader(new GZipStream(new MemoryStream(InstallationCipher.Decrypt(File.ReadAllBytes(CachePath))), CompressionMode.Decompress));
            using var reader = new JsonTextReader(text);
            if (JsonSerializer.CreateDefault().Deserialize<GameConfig>(reader) is { IsVersionValid: true } config)
                return config;
            File.Delete(CachePath);
        }
        catch (Exception error)
        {
            Log.Warning($"[ServerGameConfig] {CachePath} cannot be read, and the game goes on with what it has brought along: {error.Message}");
        }
        return null;
    }

    async Task LoadFromNetwork(StatusCallback? status)
    {
        var newest = await _network.SendAsync(new CommandGameConfigHashGet(GameConfigPacket.PROTOCOL), token: ActiveToken);
        _isServerDue = newest.IsFailed;
        if (_isServerDue)
            throw new TimeoutException();
        if (newest.Hash != _config.Value!.Hash && (await _network.SendAsync(new CommandGameConfigGet(GameConfigPacket.PROTOCOL, newest.Hash), status, ActiveToken)).IsFailed)
            throw new TimeoutException();
    }

    static async Task IgnoreSilence(Task asking)
    {
        try
        {
            await asking;
        }
        catch (TimeoutException)
        {
        }
    }

    /// <exception cref="InvalidDataException">It is not the one that was announced, is meant for another game, or has mistakes. The former one stays.</exception>
    internal void ApplyDownloadedConfig(GameConfigPacket packet, string hash)
    {
        if (string.IsNullOrEmpty(packet.hash) || packet.hash != hash)
            throw new InvalidDataException($"[ServerGameConfig] The configuration is refused: it is \"{packet.hash}\" and not \"{hash}\".");
        if (packet.protocol != GameConfigPacket.PROTOCOL)
            throw new InvalidDataException($"[ServerGameConfig] The configuration is refused: it has protocol {packet.protocol}, and this game reads {GameConfigPacket.PROTOCOL}.");
        var config = packet.ToGameConfig(CoreHub.ContextManager.Get<DatabasesContext>());
        SafeFile.Write(CachePath, Pack(config));
        SetConfig(config);
    }

    static byte[] Pack(GameConfig config)
    {
        using var packed = new MemoryStream();
        using (var text = new StreamWriter(new GZipStream(packed, CompressionLevel.Fastest)))
            JsonSerializer.CreateDefault().Serialize(text, config);
        return InstallationCipher.Encrypt(packed.ToArray());
    }

    void SetConfig(GameConfig config)
    {
        GameConfigPostProcess.Apply(config);
        _config.Value = config;
    }
}
