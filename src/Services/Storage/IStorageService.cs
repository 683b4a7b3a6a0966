using System.Threading;
using Engine;

namespace Services.Storage;

/// <summary>Gives the game its stored objects, and brings their changes to the disk.</summary>
public interface IStorageService
{
    /// <summary>Seconds of play that have reached the disk.</summary>
    long SerializedTotalPlayTime { get; }

    /// <summary>The one object of that type, loaded or not.</summary>
    T Get<T>() where T : StorageFrontend;

    /// <summary>The one object of that type, once everything is loaded.</summary>
    Task<T> GetAsync<T>() where T : StorageFrontend;

    /// <summary>Loads everything. A second call waits for the first.</summary>
    Task InitializeAsync(CancellationToken token = default);

    /// <summary>Asks to delete everything that was ever stored when the service is switched off.</summary>
    void RequestResetOnDeactivate();

    IReadOnlyReactiveValue<bool> IsInitialized { get; }

    /// <returns>True when everything has reached the disk.</returns>
    Task<bool> SaveAll();

    /// <summary>Saves what has changed, without the usual delay.</summary>
    /// <inheritdoc cref="SaveAll"/>
    Task<bool> SaveDirty();

    void ResetToDefaults();

    /// <summary>The file with all stored objects. It is whole at any moment, so that it can be copied.</summary>
    string CatalogPath { get; }

    /// <summary>
    /// The file of a save that somebody else has put here while the game ran, such as a backup. Null when there is none. The player has to
    /// decide which save stays. Until this one is saved again, the other one may lie in <see cref="CatalogPath"/> itself.
    /// </summary>
    IReadOnlyReactiveValue<string?> OtherSave { get; }

    /// <summary>Gives up a save that lies beside the present one, but leaves it there for whoever thinks better of it.</summary>
    Task GiveUpOtherSaveAsync(string other);

    /// <summary>The time up to which everything is on the disk, as the clock on the wall shows it.</summary>
    DateTime SavedUntil { get; }

    /// <inheritdoc cref="PersistentEncryptedObjectStorage.FindTimeAsync"/>
    Task<DateTime> FindTimeAsync(string file);

    /// <inheritdoc cref="PersistentEncryptedObjectStorage.ReadFromAsync"/>
    Task<T?> ReadFromAsync<T>(string file) where T : TypedStorageFrontend<T>, new();

    /// <summary>
    /// Puts another file, such as one from the server, in the place of <see cref="CatalogPath"/>, if it can be read. Whatever is played
    /// afterwards is lost: switch the service off and on to go on with the other save.
    /// </summary>
    Task<StorageReplacement> ReplaceAsync(string file);
}
