namespace Services.Storage;

/// <summary>What the player has to know about the saves.</summary>
public enum StorageNotice
{
    /// <summary>The file was damaged; the game goes on from the copy before it.</summary>
    RestoredFormer,

    /// <summary>The file was damaged, and so were its copies. It was set aside, and the game begins anew.</summary>
    StartedAnew,

    /// <summary>A record could not be read and begins anew. The old one stays in the file.</summary>
    RecordLost,

    /// <summary>The disk is full or must not be written. The game goes on trying.</summary>
    CannotWrite,

    /// <summary>The player's folder has gone since the game began, and probably its disk. The game goes on trying.</summary>
    FolderGone,

    /// <summary>The file is there, but cannot be read now. Nothing is written over it until the player has decided.</summary>
    CannotRead,

    /// <summary>The player's folder could not be made. The game runs, but saves nothing.</summary>
    NoFolder,

    /// <summary>Another running copy of the game saves here. This one does not.</summary>
    OpenElsewhere,

    /// <summary>A newer version of the game has saved here. This one does not touch it.</summary>
    FromNewerVersion,
}
