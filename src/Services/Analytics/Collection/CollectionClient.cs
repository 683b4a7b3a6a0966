using System.IO;
using System.Net.Http;
using System.Runtime.InteropServices;
using System.Text;
using System.Threading;
using Engine;
using Newtonsoft.Json;
using Services.Network;

namespace Services.Analytics;

/// <summary>Looks every ten seconds whether there is something to send, and sends it.</summary>
sealed class CollectionClient : Behaviour
{
    const double Period = 10;   // seconds
    const double Timeout = 30;   // seconds
    const int LongestAnswer = 4096;   // bytes of an answer that developers can read in the log

    readonly CancellationTokenSource _ending = new();
    string _apiKey = "", _installationId = "", _userAgent = "";
    DeviceInfo _device = null!;
    Uri? _submitAddress;
    double _lastCheck = Time.BootSeconds;

    public bool IsSending { get; private set; }

    public void Connect(string apiKey, string appShortId, string baseUrl)
    {
        _apiKey = apiKey;
        _installationId = Preferences.GetText(Constants.Prefs_TRKIdKey);
        if (_installationId == "")
        {
            _installationId = Guid.NewGuid().ToString();
            Preferences.Set(Constants.Prefs_TRKIdKey, _installationId);
            Preferences.Save();
        }
        var app = string.IsNullOrEmpty(appShortId) ? "App" : appShortId;
        _userAgent = $"TRK/{Constants.TRKVersion} {RuntimeInformation.OSArchitecture} {app}/{App.Version}";
        // The game server opens the account to whoever knows the device's name, so that one is not told here.
        var model = $"{GetPlatform()} {RuntimeInformation.OSArchitecture}";
        _device = new(Constants.TRKVersion, App.Version, _installationId, model, GetPlatform());
        _submitAddress = baseUrl == "" ? null : new(baseUrl.TrimEnd('/') + Constants.SubmitUri);
    }

    protected override void OnUpdate()
    {
        if (Time.BootSeconds - _lastCheck <= Period)
            return;
        _lastCheck = Time.BootSeconds;
        if (!IsSending && _submitAddress != null && TRKSDK.Events.HasPendingEvents)
            SendPendingEventsAsync(_submitAddress).Forget();
    }

    protected override void OnDestroy() => _ending.Cancel();

    async Task SendPendingEventsAsync(Uri address)
    {
        IsSending = true;
        try
        {
            var events = TRKSDK.Events.GrabPendingEvents();
            var userId = string.IsNullOrEmpty(TRKSDK.UserId) ? null : TRKSDK.UserId;
            var payload = new Payload(_apiKey, _installationId, _device, userId, events, TRKSDK.Properties.GrabPropertiesString());
            if (TRKSDK.IsVerbose)
                Log.Message($"[TRK] Sending pending events: {events.Count}");
            if (IsSettled(await PostAsync(address, payload)) && !_ending.IsCancellationRequested)
                TRKSDK.Events.Cleanup(events);
        }
        finally
        {
            IsSending = false;
        }
    }

    /// <summary>
    /// True when these events need not be sent again. A server that does not know the game, or wants nothing of it, will not want them
    /// later.
    /// </summary>
    static bool IsSettled(int status) => status is >= 200 and < 300 or HttpStatus.NotFound or HttpStatus.PreconditionFailed;

    /// <returns>The status of the answer, or 0.</returns>
    async Task<int> PostAsync(Uri address, Payload payload)
    {
        using var cancellation = CancellationTokenSource.CreateLinkedTokenSource(_ending.Token);
        var answer = Task.Run(() => ExchangeAsync(address, payload, cancellation.Token), CancellationToken.None);
        await Task.WhenAny(answer, Wait.RealSeconds(Timeout, cancellation.Token));
        cancellation.Cancel();
        return await answer;
    }

    /// <summary>Posts the payload in the background. Returns the status of the answer, or 0 without one.</summary>
    async Task<int> ExchangeAsync(Uri address, Payload payload, CancellationToken token)
    {
        try
        {
            var body = JsonConvert.SerializeObject(payload);
            if (TRKSDK.IsVerbose)
                Log.Message($"[TRK] Request body:\n {body}");
            using var request = new HttpRequestMessage(HttpMethod.Post, address);
            request.Content = new StringContent(body, Encoding.UTF8, "application/json");
            request.Headers.TryAddWithoutValidation("User-Agent", _userAgent);
            using var response = await PlainHttp.SendAsync(request, token);
            if (TRKSDK.IsVerbose)
                Log.Message($"[TRK] Response({(int)response.StatusCode}): {await ReadBeginningAsync(response, token)}");
            return (int)response.StatusCode;
        }
        catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException)
        {
            return 0;
        }
    }

    static async Task<string> ReadBeginningAsync(HttpResponseMessage response, CancellationToken token)
    {
        using var stream = await response.Content.ReadAsStreamAsync(token);
        var beginning = new byte[LongestAnswer];
        var length = await stream.ReadAtLeastAsync(beginning, beginning.Length, throwOnEndOfStream: false, token);
        return Encoding.UTF8.GetString(beginning, 0, length);
    }

    static string GetPlatform()
    {
        if (App.IsDevelopment)
            return "editor";
        if (OperatingSystem.IsWindows())
            return "windows";
        if (OperatingSystem.IsMacOS())
            return "osx";
        return OperatingSystem.IsLinux() ? "linux" : "unknown";
    }
}
