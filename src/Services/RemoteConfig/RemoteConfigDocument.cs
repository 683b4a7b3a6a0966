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
/// Reads the remote configuration from one small document of names and values. It lies on the game's server, or in a file that a developer
/// has named, and is read again and again, so that a change reaches the game while it runs.
/// </summary>
/// <example><code>{ "EnhancementCurrency": "UpgradePoints", "IngameCameraScale": 1.1 }</code></example>
public sealed class RemoteConfigDocument : IRemoteConfigService, IDisposable
{
    const string Place = "/variables";
    const int Largest = 64 * 1024;   // bytes
    const double FilePeriod = 1, ServerPeriod = 60;   // seconds between two looks
    const double Patience = 20;                       // seconds for one look
    static readonly JsonLoadSettings _strict = new() { DuplicatePropertyNameHandling = DuplicatePropertyNameHandling.Error };

    readonly CancellationTokenSource _ending = new();
    Dictionary<string, RemoteValue> _defaults = [], _fetched = [], _active = [];
    string? _text;
    double _fetchedAt = double.NegativeInfinity;
    bool _isWatching;

    public event Action<string?>? ConfigUpdated;

    /// <summary>The file that takes the place of the server. Developers name it on the command line.</summary>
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
        _defaults = defaults.ToDictionary(static one => one.Key, static one => new RemoteValue(TextOf(one.Value)));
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
                continue;
            TryTake(text, ref fault);
            ConfigUpdated?.Invoke(fault);
        }
    }

    /// <summary>Takes over the values of a document. One mistake in it is enough to refuse all of them.</summary>
    bool TryTake(string text, ref string? fault)
    {
        _text = text;
        try
        {
            using var reader = new JsonTextReader(new StringReader(text)) { DateParseHandling = DateParseHandling.None };
            var document = JObject.Load(reader, _strict);
            var values = new Dictionary<string, RemoteValue>();
            foreach (var (name, value) in document)
            {
                if (value is not JValue { Value: { } plain })
                    throw new JsonException($"\"{name}\" is no plain value.");
                values.Add(name, new(TextOf(plain)));
            }
            _fetched = values;
            _fetchedAt = Time.BootSeconds;
            return true;
        }
        catch (JsonException error)
        {
            fault = error.Message;
            Log.Warning($"[Remote variables] They are refused, and the former ones stay: {fault}");
            return false;
        }
    }

    static string TextOf(object value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    /// <summary>Reads the document in the background. Without one the text is null, and the fault says why.</summary>
    async Task<(string? Text, string? Fault)> ReadAsync()
    {
        if (!HasSource)
            return (null, null);
        var file = FileName;
        var server = NetworkSessionSettings.UsualServerAddress;
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(_ending.Token);
        patience.CancelAfter(TimeSpan.FromSeconds(Patience));
        try
        {
            var text = await Task.Run(Read, patience.Token);
            return (text, null);
        }
        catch (Exception error)
            when (error is IOException or UnauthorizedAccessException or HttpRequestException or OperationCanceledException)
        {
            return (null, error.Message);
        }

        Task<string> Read() => file != null ? File.ReadAllTextAsync(file, patience.Token) : DownloadAsync(server, patience.Token);
    }

    static async Task<string> DownloadAsync(string server, CancellationToken token) =>
        Encoding.UTF8.GetString(await PlainHttp.DownloadAsync(new Uri(server.TrimEnd('/') + Place), Largest, token));
}
