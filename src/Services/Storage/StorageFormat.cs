namespace Services.Storage;

/// <summary>How the plain content of a record or of the whole file is written.</summary>
public enum StorageFormat
{
    /// <summary>Only read; files of older versions have it.</summary>
    Bson = 0,

    GzippedJson = 1,
}
