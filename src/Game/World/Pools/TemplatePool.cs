/*
 * Keeps inactive copies of a template on a stack, so that Take can reuse one before it spawns
 * another. Return switches a copy off, moves it back below the root and stacks it, or destroys it
 * when enough are waiting. Lent copies are not recorded, and a copy may be destroyed elsewhere,
 * which is why Take, Return and Dispose check that it is alive.
 */
using Engine;
using Varnholt.Tools;

namespace Game.World;

/// <summary>Lends copies of a template. They wait below a root to be used again.</summary>
public sealed class TemplatePool<T> : IObjectPool<T> where T : Component
{
    readonly Stack<T> _free = [];
    readonly Transform _root;
    readonly T _template;
    readonly int _limit;

    /// <param name="limit">How many copies wait at most. Any number can be lent.</param>
    public TemplatePool(Transform root, T template, int prewarmCount = 0, int limit = int.MaxValue)
    {
        (_root, _template, _limit) = (root, template, limit);
        for (var i = 0; i < prewarmCount; i++)
            _free.Push(Copy());
    }

    public T Take(Vector3 position, Quaternion rotation, bool activate, Transform? parent = null)
    {
        T? item = null;
        // Dead copies are popped and dropped until a living one turns up; an empty stack leads to
        // a new copy.
        while (!item.IsAlive())
            item = _free.TryPop(out var free) ? free : Copy();
        if (parent != null)
            item.Transform.SetParent(parent, keepWorldPlace: false);
        // Set after the parent, because changing the parent without keeping the world place would
        // move the copy again.
        item.Transform.Position = position;
        item.Transform.Rotation = rotation;
        // Comes last, so the copy wakes up already in its place.
        if (activate)
            item.SceneObject.SetActive(true);
        return item;
    }

    public void Return(T? item)
    {
        if (!item.IsAlive())
            return;
        item.SceneObject.SetActive(false);
        item.Transform.SetParent(_root, keepWorldPlace: false);
        // With a limit of 0 each returned copy is destroyed.
        if (_free.Count < _limit)
            _free.Push(item);
        else
            item.SceneObject.Destroy();
    }

    /// <summary>Destroys the copies that wait. Those that are lent stay.</summary>
    public void Dispose()
    {
        foreach (var item in _free)
            if (item.IsAlive())
                item.SceneObject.Destroy();
        _free.Clear();
    }

    T IObjectPool<T>.Get(Vector3 position, Quaternion rotation, bool activate, Transform? parent) =>
        Take(position, rotation, activate, parent);

    void IObjectPool<T>.Release(T? item) => Return(item);

    T Copy() => _template.Spawn<T>(_root, activated: false) ?? throw new InvalidOperationException("The template of the pool is gone.");
}
