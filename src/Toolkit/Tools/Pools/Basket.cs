using Engine;

namespace Varnholt.Tools;

/// <summary>
/// Holds the slots in which copies of a template wait. A rented copy leaves its slot empty, and a copy that the engine
/// has destroyed counts as an empty slot.
/// </summary>
sealed class Basket<T>(int initialCapacity, int maxCapacity) where T : Component
{
    readonly List<T?> _slots = new(maxCapacity == int.MaxValue ? Math.Max(initialCapacity, 0) : maxCapacity);

    public void Append(T copy) => _slots.Add(copy);

    public T? Take()
    {
        for (int i = 0; i < _slots.Count; i++)
        {
            var copy = _slots[i];
            if (!copy.IsAlive())
                continue;
            _slots[i] = null;
            return copy;
        }
        return null;
    }

    public void Return(T? copy, Transform root)
    {
        if (!copy.IsAlive())
            return;

        copy.SceneObject.SetActive(false);
        copy.Transform.SetParent(root, keepWorldPlace: false);

        int free = _slots.FindIndex(static slot => !slot.IsAlive());
        if (free >= 0)
            _slots[free] = copy;
        else if (_slots.Count < maxCapacity)
            _slots.Add(copy);
        else
            copy.SceneObject.Destroy();
    }
}
