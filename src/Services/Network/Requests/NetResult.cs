namespace Services.Network;

/// <summary>The result of a command for its caller. The data of a failed command is empty.</summary>
public abstract class NetResult
{
    /// <inheritdoc cref="TransportResult{T}.Status"/>
    public int Status { get; internal set; }

    public NetworkError? Error { get; internal set; }

    public bool IsSuccess => Status == HttpStatus.Ok && Error == null;

    public bool IsFailed => !IsSuccess;
}

/// <summary>The result of a command that only succeeds or fails.</summary>
public sealed class EmptyNetResult : NetResult;
