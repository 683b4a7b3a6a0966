namespace Services.Storage;

public enum StorageStatus
{
    Success = 0,

    /// <summary>Nothing was ever stored under the name.</summary>
    New = 1,

    Failed = 2,
}

/// <param name="Value">The instance that was to be filled.</param>
public readonly record struct StorageLoadResult<T>(StorageStatus Status, T Value);

public readonly record struct StorageSaveResult(StorageStatus Status);
