/*
 * Passes clicks of the button on the same object to Click, together with the typed property, from
 * Bind until Unbind.
 */
using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>The base of what the button on its object does to a property.</summary>
public abstract class ButtonBinding<TProperty> : BaseBinding<TProperty> where TProperty : class, IProperty
{
    Button? _button;

    protected override void OnWake()
    {
        // Looked up before the base wakes, so that a Bind made during it finds the button.
        _button = Get<Button>();
        base.OnWake();
    }

    public override void Bind(bool withTarget)
    {
        base.Bind(withTarget);
        _button?.Clicked.Add(OnButtonClick);
    }

    public override void Unbind(bool withTarget)
    {
        base.Unbind(withTarget);
        _button?.Clicked.Remove(OnButtonClick);
    }

    void OnButtonClick()
    {
        if (TypedProperty is { } property)
            Click(property);
    }

    protected abstract void Click(TProperty property);
}
