/*
 * Keeps one basket per template, both under the same index. Rent finds the index in the map and
 * takes a waiting copy or makes a new one, which the renter has to switch on. Return reads the
 * index from the copy's descriptor, so the caller need not name the template.
 */
using Engine;

namespace Varnholt.Tools;

/// <summary>A <see cref="TemplateBasketPool{T}"/> for several templates: each copy finds its way back by itself.</summary>
public sealed class MultiTemplateBasketPool<T> where T : Component
{
    readonly Basket<T>[] _basket;
    readonly Transform _root;
    readonly T[] _templates;
    readonly Dictionary<T, int> _templatesMap = [];

    /// <inheritdoc cref="TemplateBasketPool{T}(Transform, T, int, int)"/>
    public MultiTemplateBasketPool(Transform root, T[] templates, int initialCapacity = 0, int maxCapacity = int.MaxValue)
    {
        _root = root;
        _templates = templates;
        // Add throws when a template occurs twice, so each has one index.
        for (int i = 0; i < templates.Length; i++)
            _templatesMap.Add(templates[i], i);

        _basket = new Basket<T>[templates.Length];
        for (int i = 0; i < templates.Length; i++)
        {
            // Both capacities count per template: 3 templates with initialCapacity 2 start with 6
            // copies.
            _basket[i] = new Basket<T>(initialCapacity, maxCapacity);
            for (int n = 0; n < initialCapacity; n++)
                _basket[i].Append(Copy(i));
        }
    }

    public T Rent(T template, Transform? newHost)
    {
        // Throws for a template that the constructor was not given.
        int index = _templatesMap[template];
        var copy = _basket[index].Take() ?? Copy(index);
        if (newHost.IsAlive())
            copy.Transform.SetParent(newHost, keepWorldPlace: false);
        return copy;
    }

    /// <summary>Takes a copy back. What no pool of this kind has made is left alone.</summary>
    public void Return(T? instance)
    {
        if (instance.IsAlive() && instance.Get<MultiTemplateBasketPoolElementDescriptor>() is { } descriptor)
            _basket[descriptor.BasketIndex].Return(instance, _root);
    }

    T Copy(int index)
    {
        var copy = _templates[index].Spawn<T>(_root, activated: false)
            ?? throw new InvalidOperationException($"Template {index} of the pool is gone.");
        // Return finds the basket by this mark and ignores a copy without it.
        copy.GetOrAddComponent<MultiTemplateBasketPoolElementDescriptor>().BasketIndex = index;
        return copy;
    }
}
