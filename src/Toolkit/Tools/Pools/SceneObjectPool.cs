using Engine;

namespace Varnholt.Tools;

/// <summary>Shows as many copies of one component as are wanted, and keeps the others for later.</summary>
public static class SceneObjectPool
{
    /// <param name="root">Where the first one is found when the pool is empty.</param>
    public static void Allocate<T>(SceneObject root, List<T> pool, int allocateCount) where T : Component
    {
        if (pool.Count == 0)
        {
            if (root.GetInChildren<T>(includeInactive: true) is not { } first)
            {
                Log.Error($"[Pool] Not found {typeof(T).FullName} Object in Root {root.Name}", root);
                return;
            }
            first.SceneObject.SetActive(true);
            pool.Add(first);
        }

        while (pool.Count < allocateCount)
            pool.Add(pool[0].Spawn<T>(pool[0].Transform.Parent, activated: true)!);

        for (int i = 0; i < pool.Count; i++)
            pool[i].SceneObject.SetActive(i < allocateCount);
    }
}
