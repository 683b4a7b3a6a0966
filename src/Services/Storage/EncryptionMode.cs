namespace Services.Storage;

/// <summary>The password with which a record is locked.</summary>
public enum EncryptionMode
{
    /// <summary>The password of the program.</summary>
    Default = 0,

    /// <summary>Not supported: no record is written with it, and one that has it is refused.</summary>
    Unique = 1,

    /// <summary>A password that the caller brings.</summary>
    External = 2,
}
