namespace Services.Storage;

/// <summary>A large record, which the main thread only copies when it is saved. That costs less of a frame than writing it down.</summary>
public interface ISnapshotCopyable<in T>
{
    /// <param name="target">An empty record.</param>
    void CopyTo(T target);

    void Clear();
}
