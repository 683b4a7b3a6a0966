using System.Threading;
using Engine;

namespace Game.Config;

/// <summary>A loaded asset, for as long as somebody needs it.</summary>
public sealed class RemoteAssetHandle<T> : IDisposable where T : EngineObject
{
    static readonly RemoteAssetHandle<T> _empty = new(null);

    AssetHandle<T>? _operation;

    /// <summary>For an asset that is there already, and stays when the handle goes.</summary>
    public RemoteAssetHandle(T? asset) => Asset = asset;

    /// <summary>None once the handle is disposed, and where there was nothing to load.</summary>
    public T? Asset { get; private set; }

    /// <summary>Gives no handle when it was cancelled. Fails when there is no such asset.</summary>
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
        (_operation, Asset) = (null, null);
    }
}
