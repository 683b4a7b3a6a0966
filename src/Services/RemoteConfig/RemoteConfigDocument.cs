using System.Globalization;
using System.IO;
using System.Linq;
using System.Net.Http;
using System.Text;
using System.Threading;
using Engine;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Services.Network;

namespace Services.RemoteConfig;

/// <summary>
/// One small document of names and values. It lies on the game's server, or in a file that a developer has named, and is looked at again and
/// again, so that a change there reaches the game while it runs.
/// </summary>
/// <example><code>{ "EnhancementCurrency": "UpgradePoints", "IngameCameraScale": 1.1 }</code></example>
public sealed class RemoteConfigDocument : IRemoteConfigService, IDisposable
{
    const string Place = "/variables";
    const int Largest = 64 * 1024;   // bytes
    const double FilePeriod = 1, ServerPeriod = 60, Patience = 20;   // seconds
    static readonly JsonLoadSettings _strict = new() { DuplicatePropertyNameHandling = DuplicatePropertyNameHandling.Error };

    readonly CancellationTokenSource _ending = new();
    Dictionary<string, RemoteValue> _defaults = [], _fetched = [], _active = [];
    string? _text;
    double _fetchedAt = double.NegativeInfinity;
    bool _isWatching;

    public event Action<string?>? ConfigUpdated;

    /// <summary>Takes the place of the server. Developers set it on the command line.</summary>
    public static string? FileName { get; set; }

    public FetchStatus LastFetchStatus { get; private set; } = FetchStatus.Pending;

    public IReadOnlyDictionary<string, RemoteValue> AllValues
    {
        get
        {
            var all = new Dictionary<string, RemoteValue>(_defaults);
            foreach (var (name, value) in _active)
                all[name] = value;
            return all;
        }
    }

    public Task<DependencyStatus> CheckAndFixDependenciesAsync() => Task.FromResult(DependencyStatus.Available);

    public Task SetDefaultsAsync(IReadOnlyDictionary<string, object> defaults)
    {
        _defaults = defaults.ToDictionary(static one => one.Key, static one => new RemoteValue(Convert.ToString(one.Value, CultureInfo.InvariantCulture) ?? ""));
        return Task.CompletedTask;
    }

    public async Task FetchAsync(TimeSpan cacheExpiration)
    {
        if (LastFetchStatus == FetchStatus.Success && Time.BootSeconds - _fetchedAt < cacheExpiration.TotalSeconds)
            return;
        var (text, fault) = await ReadAsync();
        LastFetchStatus = text != null && TryTake(text, ref fault) ? FetchStatus.Success : FetchStatus.Failure;
        if (!_isWatching && HasSource)
            WatchAsync().IgnoringCancellation().Forget();
    }

    public Task ActivateAsync()
    {
        _active = _fetched;
        return Task.CompletedTask;
    }

    public void Dispose() => _ending.Cancel();

    static bool HasSource => FileName != null || NetworkSessionSettings.UsualServerAddress != "";

    async Task WatchAsync()
    {
        _isWatching = true;
        while (true)
        {
            await Wait.RealSeconds(FileName != null ? FilePeriod : ServerPeriod, _ending.Token);
            var (text, fault) = await ReadAsync();
            if (text == null || text == _text)
                continue;   // who cannot be reached has nothing new
            TryTake(text, ref fault);
            ConfigUpdated?.Invoke(fault);
        }
    }

    /// <summary>Nothing of a document counts that has a mistake.</summary>
    bool TryTake(string text, ref string? fault)
    {
        _text = text;
        try
        {
            using var reader = new JsonTextReader(new StringReader(text)) { DateParseHandling = DateParseHandling.None };
            var document = JObject.Load(reader, _strict);
            var values = new Dictionary<string, RemoteValue>();
            foreach (var (name, value) in document)
                values.Add(name, value is JValue { Value: { } plain } ? new(Convert.ToString(plain, CultureInfo.InvariantCulture)!) : throw new JsonException($"\"{name}\" is no plain value."));
            (_fetched, _fetchedAt) = (values, Time.BootSeconds);
            return true;
        }
        catch (JsonException error)
        {
            fault = error.Message;
            Log.Warning($"[Remote variables] They are refused, and the former ones stay: {fault}");
            return false;
        }
    }

    /// <summary>Neither file nor server keep the game waiting.</summary>
    async Task<(string? Text, string? Fault)> ReadAsync()
    {
        var (file, server) = (FileName, NetworkSessionSettings.UsualServerAddress);
        if (!HasSource)
            return (null, null);
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(_ending.Token);
        patience.CancelAfter(TimeSpan.FromSeconds(Patience));
        try
        {
            return (await Task.Run(() => file != null ? File.ReadAllTextAsync(file, patience.Token) : DownloadAsync(server, patience.Token), patience.Token), null);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or HttpRequestException or OperationCanceledException)
        {
            return (null, error.Message);
        }
    }

    static async Task<string> DownloadAsync(string server, CancellationToken token) =>
        Encoding.UTF8.GetString(await PlainHttp.DownloadAsync(new Uri(server.TrimEnd('/') + Place), Largest, token));
}
