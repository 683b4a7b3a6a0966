/*
 * Turns a request into an HTTP exchange and reports the outcome through one of two handlers. Send
 * starts SendAsync, which checks the address, runs ExchangeAsync on the thread pool and then has
 * Read turn the bytes into a result or a fault. ExchangeAsync composes the message, retries broken
 * connections and downloads the body under one time limit. Configure has to come first, as it sets
 * the user agent that Compose puts into each message. The client is shared by the requests and
 * lives until the node ends.
 */
using System.IO;
using System.Net.Http;
using System.Net.Http.Headers;
using System.Reactive.Disposables;
using System.Text;
using System.Threading;
using Engine;
using Newtonsoft.Json;
using SVCore;
using Varnholt.Tools;

namespace Services.Network;

/// <summary>
/// Sends requests by HTTP. It talks to other machines only by https, follows no redirections, and refuses replies that are too large.
/// Secrets of the player's account never reach the log.
/// </summary>
public sealed class HttpTransport : TypedFacadeNode<ITransport>, ITransport
{
    const float ConnectTimeout = 10, UsualTimeout = 40;   // seconds
    /// <summary>
    /// With 3 seconds a command gets 3; with 0 or 0.5 it gets UsualTimeout, 40.
    /// </summary>
    const float LongestIgnoredTimeout = 0.9f;             // a command with so few seconds or less gets the usual ones
    const int LargestReply = 10 * 1024 * 1024;
    const int LongestExcerpt = 64;   // characters of a reply that nobody understands
    const int ProgressStep = 64 * 1024;
    static readonly TimeSpan _pauseBetweenRetries = TimeSpan.FromSeconds(0.5);

    /// <summary>How many times longer than usual a reply may take. Tests on a busy machine need that.</summary>
    public static double Patience { get; set; } = 1;

    // Lazy, because the client takes a moment to make and is not needed without a server.
    readonly Lazy<HttpClient> _client = new(static () => new(new SocketsHttpHandler
    {
        AllowAutoRedirect = false,
        UseCookies = false,
        ConnectTimeout = TimeSpan.FromSeconds(ConnectTimeout),
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
    }) { Timeout = Timeout.InfiniteTimeSpan });

    string _userAgent = "";

    public void Configure(NetworkSessionSettings settings)
    {
        // Systems other than Windows and macOS are named Linux.
        var system = OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "macOS" : "Linux";
        // The number after "HTTP/" is the version of the .NET runtime, not of the protocol.
        _userAgent = $"HTTP/{Environment.Version} {system} {settings.UserAgentName ?? "App"}/{settings.Version}";
    }

    public IDisposable Send<T>(HttpRequestData request, StatusCallback? progress, Action<TransportResult<T>> success,
        Action<NetworkError> failure) where T : class
    {
        // Disposing this sets a flag and stops nothing: the exchange goes on, and a reply still
        // reaches the success handler. CommandQueue counts on that.
        var abandoned = new BooleanDisposable();
        SendAsync(request, progress, success, error =>
        {
            if (!abandoned.IsDisposed)
                failure(error);
        }).Forget();
        return abandoned;
    }

    protected override void OnConstruct()
    {
        RegisterInParent(this);
        LifetimeBag.Add(Disposable.Create(() =>
        {
            // Asking for Value without this check would make a client just to dispose it.
            if (_client.IsValueCreated)
                _client.Value.Dispose();
        }));
    }

    async Task SendAsync<T>(HttpRequestData request, StatusCallback? progress, Action<TransportResult<T>> success,
        Action<NetworkError> failure) where T : class
    {
        // This runs before the first await, so the failure handler is called inside Send, before
        // the caller has its disposable.
        if (!IsSafe(request.Uri))
        {
            failure(new(NetworkErrorCode.Generic, $"{request.Uri.Host} must be reached by https"));
            return;
        }
        var ending = LifetimeToken;
        Reply reply;
        try
        {
            // Composing, opening files and downloading stay off the caller's thread. The token is
            // None because ExchangeAsync watches the lifetime itself.
            reply = await Task.Run(() => ExchangeAsync(request, progress, ending), CancellationToken.None);
        }
        catch (Exception) when (ending.IsCancellationRequested)
        {
            // The node has ended, so neither handler is called. This case has to stand first, or
            // the cancellation would be reported below as a lost connection.
            return;
        }
        catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException)
        {
            Log.Message($"[Network] {request.Uri.AbsolutePath}: {error.Message}");
            // A timeout ends here as well, as an OperationCanceledException.
            failure(new(NetworkErrorCode.NoConnection, "No connection"));
            return;
        }
        catch (Exception error)
        {
            Prod.LogException(error);
            failure(new(NetworkErrorCode.Generic, $"Unknown error, state: {error.GetType().Name}"));
            return;
        }
        // Read fills exactly one of the two, which is why the fault can't be null when the result
        // is.
        var (result, fault) = await Task.Run(() => Read<T>(request.Uri, reply), CancellationToken.None);
        if (result != null)
            success(result);
        else
            failure(fault!);
    }

    /// <summary>True when nobody can listen on the way to this address: it is reached by https, or on this machine.</summary>
    internal static bool IsSafe(Uri address) =>
        address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && address.IsLoopback);

    /// <param name="Body">The content; null when it is too large.</param>
    readonly record struct Reply(int Status, byte[]? Body);

    async Task<Reply> ExchangeAsync(HttpRequestData request, StatusCallback? progress, CancellationToken ending)
    {
        // One limit covers all tries, the pauses between them and the download, so retries don't
        // lengthen it. The end of the node cancels it too.
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(ending);
        var seconds = request.Timeout > LongestIgnoredTimeout ? request.Timeout : UsualTimeout;
        timeout.CancelAfter(TimeSpan.FromSeconds(seconds) * Patience);
        for (var retries = 0; ; retries++)
        {
            try
            {
                // Each try needs a new message: HttpClient refuses to send one twice, and the file
                // streams of the last try are used up. Disposing the message closes those files.
                using var message = Compose(request);
                // Returning after the headers lets DownloadAsync refuse a large body before it is
                // in memory.
                using var response = await _client.Value.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, timeout.Token);
                var body = await DownloadAsync(response.Content, retries, request.MaxRetries, progress, timeout.Token);
                // Any status ends the loop, even an error; only a broken exchange is tried again.
                return new((int)response.StatusCode, body);
            }
            catch (Exception error) when (error is HttpRequestException or IOException && retries < request.MaxRetries)
            {
                // With MaxRetries 2 the filter passes at retries 0 and 1, so there are at most
                // three tries. If time runs out here, the cancellation leaves the loop.
                await Task.Delay(_pauseBetweenRetries, timeout.Token);
            }
        }
    }

    /// <returns>The content; null when it is too large.</returns>
    static async Task<byte[]?> DownloadAsync(
        HttpContent content, int retries, int maxRetries, StatusCallback? progress, CancellationToken token)
    {
        // A reply without a declared length counts as 0, and progress then reports a total of 0.
        var total = content.Headers.ContentLength ?? 0;
        if (total > LargestReply)
            return null;
        using var body = new MemoryStream((int)total);
        using var stream = await content.ReadAsStreamAsync(token);
        var buffer = new byte[ProgressStep];
        int read;
        // Each read fills the buffer unless the stream ends. A reply of 150 KB arrives as 64, 64
        // and 22 KB, which makes three progress reports; a read of 0 ends the loop.
        while ((read = await stream.ReadAtLeastAsync(buffer, buffer.Length, throwOnEndOfStream: false, token)) > 0)
        {
            // The declared length may be missing, so the bytes that arrive are counted as well.
            if (body.Length + read > LargestReply)
                return null;
            body.Write(buffer, 0, read);
            if (progress == null)
                continue;
            // Copied now, because the posted call runs later, when the stream may have grown or
            // been disposed.
            var done = body.Length;
            MainThread.Post(() => progress(new(done, total, retries, maxRetries)));
        }
        return body.ToArray();
    }

    HttpRequestMessage Compose(HttpRequestData request)
    {
        var message = new HttpRequestMessage(HttpMethodMap.Of(request.Method), request.Uri);
        message.Headers.TryAddWithoutValidation("User-Agent", _userAgent);
        foreach (var (name, value) in request.Headers)
            message.Headers.TryAddWithoutValidation(name, value);
        message.Content = request.Method switch
        {
            RequestMethod.Post => new StringContent(JsonConvert.SerializeObject(request.Body), Encoding.UTF8, "application/json"),
            RequestMethod.PostMultipart => ComposeForm(request),
            _ => null,
        };
        return message;
    }

    static MultipartFormDataContent ComposeForm(HttpRequestData request)
    {
        var form = new MultipartFormDataContent();
        foreach (var (name, value) in request.MultipartFields ?? new Dictionary<string, string>())
            form.Add(new StringContent(value), name);
        foreach (var file in request.Files ?? [])
        {
            // A missing file is left out together with its hash, and the rest of the form is still
            // sent.
            if (!File.Exists(file.TempPath))
                continue;
            form.Add(new StringContent(file.Hash), file.HashFieldName);
            // The form owns this stream and closes it when the message is disposed.
            var content = new StreamContent(File.OpenRead(file.TempPath));
            content.Headers.ContentType = new MediaTypeHeaderValue("application/octet-stream");
            form.Add(content, file.FieldName, file.FieldName);
        }
        return form;
    }

    /// <summary>
    /// The status is judged before the body, so a 502 means an unavailable server whatever its
    /// size. The null check has to precede the decoding of the text.
    /// </summary>
    static (TransportResult<T>? Result, NetworkError? Fault) Read<T>(Uri uri, Reply reply) where T : class
    {
        if (reply.Status is HttpStatus.BadGateway or HttpStatus.GatewayTimeout)
            return (null, new(NetworkErrorCode.ServerUnavailable, "Game server unavailable"));
        if (reply.Status is >= 300 and < 400)
            return (null, new(NetworkErrorCode.Generic, $"{uri.Host} sends the game to another address, which it does not follow"));
        if (reply.Body == null)
            return (null, new(NetworkErrorCode.Generic, $"The reply of {uri.Host} is larger than {LargestReply / 1024 / 1024} MB"));
        // Only a successful download is handed over as raw bytes; an error reply to the same
        // command is read as JSON below.
        if (reply.Status == HttpStatus.Ok && typeof(T) == typeof(byte[]))
            return (new(reply.Status, null, (T)(object)reply.Body, null), null);

        var text = Encoding.UTF8.GetString(reply.Body);
        try
        {
            // A refusal is still a reply and goes to the success handler. An empty body gives a
            // null error.
            if (reply.Status != HttpStatus.Ok)
                return (new(reply.Status, null, null, JsonConvert.DeserializeObject<NetworkError>(text)), null);
            // Json.NET gives null for an empty body or a bare "null"; throwing here sends both to
            // the handler below.
            var data = JsonConvert.DeserializeObject<T>(text) ?? throw new JsonSerializationException("The reply is empty.");
            return (new(reply.Status, text, data, null), null);
        }
        catch (Exception error) when (error is JsonException or FormatException or OverflowException or ArgumentException)
        {
            // The message of the error can quote the reply, and with it a secret.
            var place = error.GetType().Name;
            if (error is JsonReaderException at)
                place += $" at '{at.Path}', line {at.LineNumber}";
            if (reply.Status == HttpStatus.Ok)
            {
                // The body of a successful reply can hold tokens, so only the place of the fault
                // is logged.
                Prod.LogError($"[Network] Unable to parse '{uri}' body: {place}");
                return (null, new(NetworkErrorCode.Generic, $"Unable to parse '{uri}' body, expected {typeof(T).FullName}", place));
            }
            // A body of 500 characters is cut to 64; one of 10 is quoted whole.
            var message = $"Command {uri.AbsolutePath} failed. Status {reply.Status}. Body {text[..Math.Min(text.Length, LongestExcerpt)]}";
            Prod.LogError("[Network] " + message);
            var expectation = $"Unable to parse error '{uri}' response, expected {typeof(NetworkError).FullName}";
            return (null, new(NetworkErrorCode.Generic, expectation, message));
        }
    }
}
