using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Shows a text in its input field, and writes back what the player types.</summary>
[Requires(typeof(InputField))]
public class InputFieldBinding : BaseBinding<StringProperty>
{
    public bool ChangePropertyValue = true;

    InputField _field = null!;

    protected override void OnWake()
    {
        _field = Get<InputField>()!;
        _field.Changed.Add(OnTextChanged);
        base.OnWake();
    }

    protected override void OnDestroy()
    {
        _field.Changed.Remove(OnTextChanged);
        base.OnDestroy();
    }

    protected override void OnValueUpdated(bool instant) => _field.Content = TypedProperty!.ToString() ?? "";

    void OnTextChanged(string text)
    {
        // Its own text in the property's format must not come back as a value.
        if (ChangePropertyValue && TypedProperty is { } property && text != property.ToString())
            property.Value = text;
    }
}
