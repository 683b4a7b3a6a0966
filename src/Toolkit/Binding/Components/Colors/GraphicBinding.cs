using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>The base of what changes the graphic on its own object. Without one it does nothing.</summary>
public abstract class GraphicBinding<TProperty> : BaseBinding<TProperty> where TProperty : class, IProperty
{
    protected sealed override void OnValueUpdated(bool instant)
    {
        if (Get<Graphic>() is { } graphic && TypedProperty is { } property)
            Show(graphic, property);
    }

    protected abstract void Show(Graphic graphic, TProperty property);
}
