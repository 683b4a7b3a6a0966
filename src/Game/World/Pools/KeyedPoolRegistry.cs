using Engine;

namespace Game.World;

/// <summary>Keeps pools by their names, below an object of their own.</summary>
public sealed class KeyedPoolRegistry : IDisposable
{
    readonly Dictionary<string, IDisposable> _pools = [];
    readonly Transform _root;

    public KeyedPoolRegistry(string name, Transform parent) => _root = new SceneObject(name, parent).Transform;

    /// <summary>A copy that was lent, and the name of its pool.</summary>
    public readonly record struct Handle<T>(T? Item, string Key) where T : Component;

    /// <summary>Makes a pool. False, and nothing changes, when there is one of that name.</summary>
    public bool CreatePool<T>(string key, T template, int prewarmCount = 0, int maximum = int.MaxValue) where T : Component
    {
        if (_pools.ContainsKey(key))
            return false;
        _pools.Add(key, new TemplatePool<T>(_root, template, prewarmCount, maximum));
        return true;
    }

    public bool Get<T>(string key, Vector3 position, Quaternion rotation, bool activate, out Handle<T> handle) where T : Component
    {
        var pool = _pools.GetValueOrDefault(key) as IObjectPool<T>;
        handle = pool == null ? default : new(pool.Get(position, rotation, activate), key);
        return pool != null;
    }

    public bool Release<T>(Handle<T> handle) where T : Component
    {
        if (handle.Key == null || _pools.GetValueOrDefault(handle.Key) is not IObjectPool<T> pool)
            return false;
        pool.Release(handle.Item);
        return true;
    }

    public bool RemovePool(string key)
    {
        if (!_pools.Remove(key, out var pool))
            return false;
        pool.Dispose();
        return true;
    }

    public void Dispose()
    {
        foreach (var pool in _pools.Values)
            pool.Dispose();
        _pools.Clear();
        _root.SceneObject.Destroy();
    }
}
