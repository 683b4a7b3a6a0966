using Engine;

namespace Game.World;

/// <summary>Lends copies of a component, each with an object of its own.</summary>
public interface IObjectPool<T> : IDisposable where T : Component
{
    void Release(T? item);

    /// <summary>Lends a copy. Without a parent it stays below the pool's own root.</summary>
    T Get(Vector3 position, Quaternion rotation, bool activate, Transform? parent = null);
}
