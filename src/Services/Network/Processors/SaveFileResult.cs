namespace Services.Network;

/// <summary>Where a downloaded save lies.</summary>
public sealed class SaveFileResult : NetResult
{
    public string? Path { get; init; }
}
