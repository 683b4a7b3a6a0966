namespace Services.Storage;

/// <summary>How the plain content of a record or of the whole file is written.</summary>
public enum StorageFormat
{
    /// <summary>The format of older versions of the game. It is read, but no longer written.</summary>
    Bson = 0,

    GzippedJson = 1,
}
