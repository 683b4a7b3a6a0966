using Engine;

namespace Game.World;

/// <summary>Lends copies of something that stands in the scene.</summary>
public interface IObjectPool<T> : IDisposable where T : Component
{
    void Release(T? item);

    /// <summary>Without a parent the copy stays below the pool's own root.</summary>
    T Get(Vector3 position, Quaternion rotation, bool activate, Transform? parent = null);
}
