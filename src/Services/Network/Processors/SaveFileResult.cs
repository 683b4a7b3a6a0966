namespace Services.Network;

/// <summary>Where a downloaded save lies.</summary>
public sealed class SaveFileResult : NetResult
{
    public string? Path { get; init; }

    /// <summary>True when the server has sent something else than the save that it had announced. It is not kept.</summary>
    public bool IsUnannounced { get; init; }

    /// <summary>True when the disk has the whole file, and false when it refuses.</summary>
    public Task<bool> Writing { get; init; } = Task.FromResult(false);
}
