namespace Services.Network;

/// <summary>The plain outcome of one exchange.</summary>
/// <param name="Status">Of HTTP; see <see cref="HttpStatus"/> for those that never come from a server.</param>
/// <param name="Text">The reply before it was read, if it was a text.</param>
public sealed record TransportResult<T>(int Status, string? Text, T? Data, NetworkError? Error) where T : class
{
    public bool IsSuccess => Status == HttpStatus.Ok && Error == null;

    public bool IsFailed => !IsSuccess;
}

static class HttpStatus
{
    public const int Ok = 200;

    /// <summary>The token is too old.</summary>
    public const int Unauthorized = 401;

    public const int NotFound = 404;

    /// <summary>From the server: the account or token does not exist. Also given to commands that were cancelled here.</summary>
    public const int PreconditionFailed = 412;

    /// <summary>Also given to commands that got no reply, or none that could be read.</summary>
    public const int ServerError = 500;

    public const int BadGateway = 502;
    public const int GatewayTimeout = 504;
}
