using Engine;

namespace Varnholt.Tools;

/// <summary>
/// Lends copies of one template that wait, switched off, to be used again. Who rents one switches it on and returns
/// it exactly once.
/// </summary>
public sealed class TemplateBasketPool<T> where T : Component
{
    readonly Basket<T> _basket;
    readonly Transform _root;
    readonly T _template;

    /// <param name="root">Where the copies wait.</param>
    /// <param name="initialCapacity">Copies that are made at once.</param>
    /// <param name="maxCapacity">The most copies that wait; more are destroyed when they return.</param>
    public TemplateBasketPool(Transform root, T template, int initialCapacity = 0, int maxCapacity = int.MaxValue)
    {
        _root = root;
        _template = template;
        _basket = new Basket<T>(initialCapacity, maxCapacity);
        for (int i = 0; i < initialCapacity; i++)
            _basket.Append(Copy());
    }

    /// <param name="newHost">The new parent of the copy, which keeps its place below its parent.</param>
    public T Rent(Transform? newHost)
    {
        var copy = _basket.Take() ?? Copy();
        if (newHost.IsAlive())
            copy.Transform.SetParent(newHost, keepWorldPlace: false);
        return copy;
    }

    public void Return(T? instance) => _basket.Return(instance, _root);

    T Copy() => _template.Spawn<T>(_root, activated: false)
        ?? throw new InvalidOperationException("The template of the pool is gone.");
}
