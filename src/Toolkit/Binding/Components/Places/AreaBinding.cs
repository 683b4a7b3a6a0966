using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>The base of what changes the rectangle of its own object.</summary>
public abstract class AreaBinding<TProperty> : BaseBinding<TProperty> where TProperty : class, IProperty
{
    protected RectTransform Area => (RectTransform)Transform;
}
