namespace Services.Storage;

/// <summary>Whose password a record is locked with.</summary>
public enum EncryptionMode
{
    /// <summary>That of the program.</summary>
    Default = 0,

    /// <summary>Never written, and refused.</summary>
    Unique = 1,

    /// <summary>One that the caller brings.</summary>
    External = 2,
}
