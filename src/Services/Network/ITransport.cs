namespace Services.Network;

/// <summary>Sends one request and calls exactly one of the two handlers, on the main thread.</summary>
public interface ITransport
{
    /// <param name="success">Called when there is a reply, even if it says no.</param>
    /// <param name="failure">Called when there is no reply, or none that can be read.</param>
    /// <returns>Disposing it only spares the caller the failure. The server may have done what it was asked for.</returns>
    IDisposable Send<T>(HttpRequestData request, StatusCallback? progress, Action<TransportResult<T>> success,
        Action<NetworkError> failure) where T : class;
}
