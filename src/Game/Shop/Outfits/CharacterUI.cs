using System.Threading;
using Engine;
using Game.Config;
using Game.World;

namespace Game.Shop;

/// <summary>Brings the figure of one of the staff into a window when it is needed.</summary>
[Authored]
public sealed class CharacterUI : IDisposable
{
    [Authored] AgentType _type;
    [Authored] RemoteObjectReference<SceneObject> _reference = new();
    [Authored] Transform _base = null!;
    CancellationTokenSource? _cancellationTokenSource;
    Task<AgentUIAnimator>? _promise;
    RemoteAssetHandle<SceneObject>? _handle;

    public AgentType Type => _type;

    /// <summary>Loads the figure, which is the same for all who ask. Cancelling ends only the own wait.</summary>
    public Task<AgentUIAnimator> LoadAsync(CancellationToken token)
    {
        if (_promise == null)
        {
            _cancellationTokenSource = new();
            _promise = LoadInternalAsync(_cancellationTokenSource.Token);
        }
        return _promise.WaitAsync(token);
    }

    async Task<AgentUIAnimator> LoadInternalAsync(CancellationToken token)
    {
        _handle = await _reference.LoadAsync(token);
        token.ThrowIfCancellationRequested();
        await Wait.Update(token);
        return _handle!.Asset!.Copy(_base).Get<AgentUIAnimator>()!;
    }

    void IDisposable.Dispose() => Unload();

    public void Unload()
    {
        if (_promise == null)
            return;
        if (_promise.IsCompletedSuccessfully && _promise.Result.IsAlive())
            _promise.Result.SceneObject.Destroy();
        _cancellationTokenSource!.Cancel();
        _cancellationTokenSource.Dispose();
        _handle?.Dispose();
        _promise = null;
        _handle = null;
    }
}
