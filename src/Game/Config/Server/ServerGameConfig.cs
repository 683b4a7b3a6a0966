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
/// Holds the configuration of the game: the last one that the server has sent, or else the one that ships with the game.
/// </summary>
public sealed class ServerGameConfig : ServiceNode
{
    const string CacheFileName = "config";

    [InjectMark] readonly NetworkService _network = null!;
    readonly ReactiveValue<GameConfig?> _config = new();
    Task<GameConfig>? _reading;
    bool _isServerDue;   // the server has not been asked yet, or has not answered

    static ServerGameConfig()
    {
        BaseProcessor.Register<ProcessorGameConfigHashGet>();
        BaseProcessor.Register<ProcessorGameConfigGet>();
    }

    public IReadOnlyReactiveValue<GameConfig?> GameConfig => _config;

    static string CachePath => Path.Combine(DataFolders.Player, CacheFileName);

    /// <summary>
    /// Takes the configuration on the disk, and then asks the server for a newer one if the network has been started.
    /// A configuration that comes late is taken over while the game runs.
    /// </summary>
    /// <param name="status">Hears how far the download is.</param>
    /// <param name="runNetworkChecksInBackground">Does not wait for the server.</param>
    /// <param name="patience">Ends when nobody wants to wait for the server any longer.</param>
    /// <exception cref="TimeoutException">The server sent no configuration that can be used. The one on the disk holds.</exception>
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

    /// <summary>Begins to read the configuration on another thread. The start needs it in a moment.</summary>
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

    /// <summary>
    /// Reads the last configuration of the server. One that another build has stored is deleted: it may lack what this build needs.
    /// </summary>
    static GameConfig? ReadCache()
    {
        if (!File.Exists(CachePath))
            return null;
        try
        {
            var packed = new MemoryStream(InstallationCipher.Decrypt(File.ReadAllBytes(CachePath)));
            using var text = new StreamReader(new GZipStream(packed, CompressionMode.Decompress));
            using var reader = new JsonTextReader(text);
            if (JsonSerializer.CreateDefault().Deserialize<GameConfig>(reader) is { IsVersionValid: true } config)
                return config;
            DiskWriter.Delete(CachePath);
        }
        catch (Exception error)
        {
            Log.Warning($"[ServerGameConfig] {CachePath} cannot be read, and the game uses the configuration that it ships with: "
                + error.Message);
        }
        return null;
    }

    async Task LoadFromNetwork(StatusCallback? status)
    {
        var newest = await _network.SendAsync(new CommandGameConfigHashGet(GameConfigPacket.PROTOCOL), token: ActiveToken);
        _isServerDue = newest.IsFailed;
        if (_isServerDue)
            throw new TimeoutException();
        if (newest.Hash == _config.Value!.Hash)
            return;
        var download = await _network.SendAsync(new CommandGameConfigGet(GameConfigPacket.PROTOCOL, newest.Hash), status, ActiveToken);
        if (download.IsFailed)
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

    /// <summary>Takes over a configuration of the server, and stores it for the next start.</summary>
    /// <exception cref="InvalidDataException">
    /// It is not the one that was announced, is meant for another version of the game, or has mistakes. The former one stays.
    /// </exception>
    internal void ApplyDownloadedConfig(GameConfigPacket packet, string hash)
    {
        if (string.IsNullOrEmpty(packet.hash) || packet.hash != hash)
            throw new InvalidDataException($"[ServerGameConfig] The configuration is refused: it is \"{packet.hash}\" and not \"{hash}\".");
        if (packet.protocol != GameConfigPacket.PROTOCOL)
            throw new InvalidDataException("[ServerGameConfig] The configuration is refused: "
                + $"it has protocol {packet.protocol}, and this game reads {GameConfigPacket.PROTOCOL}.");
        var config = packet.ToGameConfig(CoreHub.ContextManager.Get<DatabasesContext>());
        var (path, packed) = (CachePath, Pack(config));
        DiskWriter.Change(path, () => SafeFile.Write(path, InstallationCipher.Encrypt(packed)));
        SetConfig(config);
    }

    static byte[] Pack(GameConfig config)
    {
        using var packed = new MemoryStream();
        using (var text = new StreamWriter(new GZipStream(packed, CompressionLevel.Fastest)))
            JsonSerializer.CreateDefault().Serialize(text, config);
        return packed.ToArray();
    }

    void SetConfig(GameConfig config)
    {
        GameConfigPostProcess.Apply(config);
        _config.Value = config;
    }
}
