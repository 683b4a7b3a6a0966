namespace Services.Network;

/// <summary>Why a command failed. A server that refuses a command answers with this as JSON.</summary>
/// <param name="Code">A <see cref="NetworkErrorCode"/>, or a code of the server's own.</param>
public sealed record NetworkError(int Code, string Message, string ExceptionMessage = "")
{
    internal static readonly NetworkError Cancelled = new(NetworkErrorCode.Generic, "Cancelled", "Cancelled");
}
