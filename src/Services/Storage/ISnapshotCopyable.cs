namespace Services.Storage;

/// <summary>
/// For large records: the main thread only copies them, which costs it less than writing them down.
/// </summary>
public interface ISnapshotCopyable<in T>
{
    /// <summary>The target is empty.</summary>
    void CopyTo(T target);

    void Clear();
}
