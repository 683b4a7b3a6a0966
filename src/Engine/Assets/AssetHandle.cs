namespace Engine;

/// <summary>A claim on an asset that is being loaded, or is there. Once it is released, it has no result any more.</summary>
public sealed class AssetHandle<T> where T : EngineObject
{
    readonly TaskCompletionSource<T?> _done = new();

    internal AssetHandle(string address)
    {
        Address = address;
        Assets.Claim(address);
        Load().Forget();
    }

    public string Address { get; }

    /// <summary>A task that ends with the asset, a picture ready to be drawn, or with none when there is no such asset.</summary>
    public Task<T?> Task => _done.Task;

    public bool IsValid { get; private set; } = true;

    public bool IsDone => _done.Task.IsCompleted;

    public T? Result => IsValid && IsDone ? _done.Task.Result : null;

    public void Release()
    {
        if (IsValid)
            Assets.Unclaim(Address);
        IsValid = false;
    }

    async Task Load()
    {
        // Without a window there are no pixels to wait for, and a run can be repeated frame by frame.
        var isPicture = typeof(T) == typeof(Sprite) && Graphics.IsDrawing && SpriteLibrary.Exists(Address);
        if (isPicture)
            Assets.AwaitedPictures.Add(this);
        await Wait.Update();
        try
        {
            if (isPicture)
                await SpriteLibrary.LoadAsync([Address]);
            _done.TrySetResult(Assets.Load<T>(Address));
        }
        catch (Exception e)
        {
            _done.TrySetException(e);
        }
        Assets.AwaitedPictures.Remove(this);
    }
}

/// <summary>An address in content that code loads when it needs the asset.</summary>
public readonly record struct AssetReference<T>(string Address) : IAssetReference where T : EngineObject
{
    public bool IsSet => !string.IsNullOrEmpty(Address);

    public T? Load() => IsSet ? Assets.Load<T>(Address) : null;

    public AssetHandle<T> LoadAsync() => Assets.LoadAsync<T>(Address);

    public override string ToString() => Address ?? "";

    string? IAssetReference.FindMistake() => !IsSet || Assets.TryLoad(Address, typeof(T), out _) ? null
        : $"no {typeof(T).Name} \"{Address}\"{Nearest.Hint(Address, Assets.PathsOf(typeof(T)))}";
}

interface IAssetReference
{
    /// <summary>What is wrong with the address, if anything is.</summary>
    string? FindMistake();
}
