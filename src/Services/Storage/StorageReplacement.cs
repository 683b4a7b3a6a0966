namespace Services.Storage;

/// <summary>Whether another save has taken the place of the present one. Unless it is done, the present one stays.</summary>
public enum StorageReplacement
{
    Done,
    Damaged,
    FromNewerVersion,

    /// <summary>The disk refuses the other save, or this game must not save here.</summary>
    NotWritten,
}
