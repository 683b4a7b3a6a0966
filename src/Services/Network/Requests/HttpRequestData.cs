namespace Services.Network;

/// <summary>What <see cref="ITransport"/> needs to send a command.</summary>
public sealed record HttpRequestData(RequestMethod Method, Uri Uri, object? Body, int MaxRetries, float Timeout)
{
    public IReadOnlyList<KeyValuePair<string, string>> Headers { get; set; } = [];

    public IReadOnlyDictionary<string, string>? MultipartFields { get; init; }

    public IReadOnlyList<UploadFile>? Files { get; init; }
}
