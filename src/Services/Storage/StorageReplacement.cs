namespace Services.Storage;

/// <summary>What became of a save that was to take the place of the present one. Unless it is done, the present one stays.</summary>
public enum StorageReplacement
{
    Done,
    Damaged,
    FromNewerVersion,

    /// <summary>The disk refuses it, or this game must not save here.</summary>
    NotWritten,
}
