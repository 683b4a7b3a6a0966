using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>Shows all elements with the same template; each element says itself how large it is.</summary>
/// <param name="preallocated">The number of views that are made in advance.</param>
public sealed class SinglePrefabElementSelector(BaseListElement? prefab, int preallocated) : IListElementSelector, IElementPool
{
    readonly ListElementDescriptor _descriptor = new() { Prefab = prefab, PreallocatedPool = preallocated };
    TemplateBasketPool<BaseListElement>? _pool;

    public bool Accepts(IListElementSelectorHost host) => true;

    public (Vector2 Size, BaseListElement? View) Measure(BaseListElementData data) => (data.Size, null);

    public void EndMeasure() { }

    public IElementPool CreatePool(Transform root)
    {
        _pool = new(root, _descriptor.Prefab!, _descriptor.PreallocatedPool);
        return this;
    }

    public ListElementDescriptor GetDescriptor(BaseListElementData? data) => _descriptor;

    public BaseListElement Rent(BaseListElementData data) => _pool!.Rent(null);

    public void Return(EngineObject element) => _pool!.Return(element as BaseListElement);
}
