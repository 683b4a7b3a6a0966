using System.IO;
using System.Net.Http;
using System.Threading;

namespace Services.Network;

/// <summary>
/// Requests that have nothing to do with the player's account. They go only where nobody can listen, follow nobody to another
/// address, and take no reply that is too large.
/// </summary>
static class PlainHttp
{
    const int BlockSize = 64 * 1024;
    static readonly TimeSpan _connectTimeout = TimeSpan.FromSeconds(10), _longestSilence = TimeSpan.FromSeconds(20);

    // The first request of a program costs some time, and without a server there is none.
    static readonly Lazy<HttpClient> _client = new(static () => new(new SocketsHttpHandler
    {
        AllowAutoRedirect = false,
        UseCookies = false,
        ConnectTimeout = _connectTimeout,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
    }) { Timeout = Timeout.InfiniteTimeSpan });

    /// <summary>The reply comes with its head; its body is still to be read.</summary>
    /// <exception cref="HttpRequestException">There is no reply, or somebody could listen.</exception>
    public static Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token) => HttpTransport.IsSafe(request.RequestUri!)
        ? _client.Value.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, token) : throw new HttpRequestException($"{request.RequestUri!.Host} must be reached by https.");

    /// <exception cref="HttpRequestException">It does not answer with 200.</exception>
    /// <exception cref="IOException">The file is larger than that.</exception>
    public static async Task<byte[]> DownloadAsync(Uri address, int largest, CancellationToken token)
    {
        using var file = new MemoryStream();
        await DownloadAsync(address, largest, file, null, token);
        return file.ToArray();
    }

    /// <inheritdoc cref="DownloadAsync(Uri, int, CancellationToken)"/>
    /// <param name="progress">The bytes that are there; on any thread.</param>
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
            for (int read; (read = await body.ReadAsync(block, silence.Token).ConfigureAwait(false)) > 0;)
            {
                if ((done += read) > largest)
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
