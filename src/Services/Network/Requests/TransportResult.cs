namespace Services.Network;

/// <summary>The server's plain reply to one request.</summary>
/// <param name="Status">The status of HTTP. <see cref="HttpStatus"/> tells which ones the game gives itself.</param>
/// <param name="Text">The reply as it came, if it was a text.</param>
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

    /// <summary>The server does not know the account or token. The game gives this status to commands that were cancelled.</summary>
    public const int PreconditionFailed = 412;

    /// <summary>The server has failed. The game gives this status to commands without a reply, or with one that cannot be read.</summary>
    public const int ServerError = 500;

    public const int BadGateway = 502;
    public const int GatewayTimeout = 504;
}
