using System.Threading;
using Engine;

namespace Game.Config;

/// <summary>Holds a loaded asset until it is disposed.</summary>
public sealed class RemoteAssetHandle<T> : IDisposable where T : EngineObject
{
    static readonly RemoteAssetHandle<T> _empty = new(null);

    AssetHandle<T>? _operation;

    /// <summary>Wraps an asset that is loaded already, and that stays when the handle is disposed.</summary>
    public RemoteAssetHandle(T? asset) => Asset = asset;

    /// <summary>The asset. Null when the handle is disposed, and when the address was empty.</summary>
    public T? Asset { get; private set; }

    /// <summary>Loads an asset. Returns null when it was cancelled, and fails when there is no such asset.</summary>
    public static async Task<RemoteAssetHandle<T>?> Load(string? address, CancellationToken token = default)
    {
        if (string.IsNullOrEmpty(address))
            return _empty;
        var operation = Assets.LoadAsync<T>(address);
        var asset = await operation.Task;
        if (token.IsCancellationRequested)
        {
            operation.Release();
            return null;
        }
        if (asset == null)
            throw new InvalidOperationException($"There is no {typeof(T).Name} \"{address}\".");
        return new(asset) { _operation = operation };
    }

    public void Dispose()
    {
        _operation?.Release();
        _operation = null;
        Asset = null;
    }
}
