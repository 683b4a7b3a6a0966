using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>The base of what changes the graphic on its own object. Without one it does nothing.</summary>
public abstract class GraphicBinding<TProperty> : BaseBinding<TProperty> where TProperty : class, IProperty
{
    protected Graphic? Graphic { get; private set; }

    protected override void OnWake()
    {
        Graphic = Get<Graphic>();
        base.OnWake();
    }

    protected sealed override void OnValueUpdated(bool instant)
    {
        if (Graphic != null && TypedProperty is { } property)
            Show(Graphic, property);
    }

    protected abstract void Show(Graphic graphic, TProperty property);
}
