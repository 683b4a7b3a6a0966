using System.Collections;
using Engine;
using Game.Background;
using Services.Storage;
using SVCore;

namespace Game.Models;

/// <summary>The way from the game to its saved records. It still works after the storage was started anew.</summary>
public sealed class StorageContext : BaseDataContext
{
    static IStorageService Storage => AppServicesHost.Storage;

    /// <inheritdoc cref="IStorageService.InitializeAsync"/>
    public Task InitializeAsync() => Storage.InitializeAsync();

    /// <summary>Loads the records as a routine, for code that steps through one.</summary>
    public IEnumerator InitializeCoroutine() => InitializeAsync().ToRoutine();

    public void ResetToDefaults() => Storage.ResetToDefaults();

    /// <inheritdoc cref="IStorageService.Get{T}"/>
    public new T Get<T>() where T : StorageFrontend => Storage.Get<T>();

    /// <inheritdoc cref="IStorageService.GetAsync{T}"/>
    public Task<T> GetAsync<T>() where T : StorageFrontend => Storage.GetAsync<T>();
}
