namespace Services.Network;

/// <summary>What a caller gets for a command. A failed one has its data empty.</summary>
public abstract class NetResult
{
    /// <inheritdoc cref="TransportResult{T}.Status"/>
    public int Status { get; internal set; }

    public NetworkError? Error { get; internal set; }

    public bool IsSuccess => Status == HttpStatus.Ok && Error == null;

    public bool IsFailed => !IsSuccess;
}

/// <summary>Only says whether it worked.</summary>
public sealed class EmptyNetResult : NetResult;
