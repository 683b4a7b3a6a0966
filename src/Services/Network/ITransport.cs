namespace Services.Network;

/// <summary>Sends one request and calls exactly one of the two handlers, on the main thread.</summary>
public interface ITransport
{
    /// <param name="success">There is a reply, though it may say no.</param>
    /// <param name="failure">There is none, or none that can be read.</param>
    /// <returns>Disposed, it only spares the caller the failure: what the server has done, it has done.</returns>
    IDisposable Send<T>(HttpRequestData request, StatusCallback? progress, Action<TransportResult<T>> success, Action<NetworkError> failure) where T : class;
}
