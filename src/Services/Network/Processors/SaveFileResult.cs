namespace Services.Network;

/// <summary>Where a downloaded save lies.</summary>
public sealed class SaveFileResult : NetResult
{
    public string? Path { get; init; }

    /// <summary>True when the server has sent another save than it had announced, or a damaged one. It is not kept.</summary>
    public bool IsOther { get; init; }

    /// <summary>True when the disk has the whole file, and false when it refuses.</summary>
    public Task<bool> Writing { get; init; } = Task.FromResult(false);
}
