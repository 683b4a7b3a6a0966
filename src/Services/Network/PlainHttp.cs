using System.IO;
using System.Net.Http;
using System.Threading;

namespace Services.Network;

/// <summary>
/// Sends requests that have nothing to do with the player's account. It talks to other machines only by https, follows no redirections, and
/// refuses replies that are too large.
/// </summary>
static class PlainHttp
{
    const int BlockSize = 64 * 1024;
    static readonly TimeSpan _connectTimeout = TimeSpan.FromSeconds(10), _longestSilence = TimeSpan.FromSeconds(20);

    // Lazy, because the client takes a moment to make and is not needed without a server.
    static readonly Lazy<HttpClient> _client = new(static () => new(new SocketsHttpHandler
    {
        AllowAutoRedirect = false,
        UseCookies = false,
        ConnectTimeout = _connectTimeout,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
    }) { Timeout = Timeout.InfiniteTimeSpan });

    /// <summary>Ends when the head of the reply is there. Its body is still to be read.</summary>
    /// <exception cref="HttpRequestException">There is no reply, or somebody could listen.</exception>
    public static Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token)
    {
        if (!HttpTransport.IsSafe(request.RequestUri!))
            throw new HttpRequestException($"{request.RequestUri!.Host} must be reached by https.");
        return _client.Value.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, token);
    }

    /// <exception cref="HttpRequestException">The server does not answer with 200.</exception>
    /// <exception cref="IOException">The file has more bytes than allowed.</exception>
    public static async Task<byte[]> DownloadAsync(Uri address, int largest, CancellationToken token)
    {
        using var file = new MemoryStream();
        await DownloadAsync(address, largest, file, null, token);
        return file.ToArray();
    }

    /// <inheritdoc cref="DownloadAsync(Uri, int, CancellationToken)"/>
    /// <param name="progress">This is told how many bytes have arrived, on any thread.</param>
    public static async Task DownloadAsync(Uri address, long largest, Stream into, Action<long>? progress, CancellationToken token)
    {
        using var silence = CancellationTokenSource.CreateLinkedTokenSource(token);
        silence.CancelAfter(_longestSilence);
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Get, address);
            using var response = await SendAsync(request, silence.Token).ConfigureAwait(false);
            if (response.StatusCode != System.Net.HttpStatusCode.OK)
                throw new HttpRequestException($"{address.AbsolutePath}: {(int)response.StatusCode}");
            using var body = await response.Content.ReadAsStreamAsync(silence.Token).ConfigureAwait(false);
            var block = new byte[BlockSize];
            long done = 0;
            int read;
            while ((read = await body.ReadAsync(block, silence.Token).ConfigureAwait(false)) > 0)
            {
                done += read;
                if (done > largest)
                    throw new IOException($"{address.AbsolutePath} is larger than {largest} bytes.");
                await into.WriteAsync(block.AsMemory(0, read), token).ConfigureAwait(false);
                progress?.Invoke(done);
                silence.CancelAfter(_longestSilence);
            }
        }
        catch (OperationCanceledException) when (!token.IsCancellationRequested)
        {
            throw new IOException($"{address.AbsolutePath}: the server has fallen silent.");
        }
    }
}
