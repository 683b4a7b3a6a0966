using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Invokes a command when the player has finished a text. The same text counts once each time the field is used.</summary>
[Requires(typeof(InputField))]
public class InputFieldSubmitBinding : BaseBinding<CommandProperty>
{
    /// <summary>Whether leaving the field finishes the text as well.</summary>
    public bool SubmitOnDeselect;

    InputField _field = null!;
    string? _lastSubmitted;

    protected override void OnWake()
    {
        _field = Get<InputField>()!;
        _field.Selected.Add(OnSelected);
        _field.Submitted.Add(OnSubmitted);
        if (SubmitOnDeselect)
            _field.Deselected.Add(OnSubmitted);
        base.OnWake();
    }

    protected override void OnDestroy()
    {
        _field.Selected.Remove(OnSelected);
        _field.Submitted.Remove(OnSubmitted);
        _field.Deselected.Remove(OnSubmitted);
        base.OnDestroy();
    }

    void OnSelected(string text) => _lastSubmitted = null;

    void OnSubmitted(string text)
    {
        if (text == _lastSubmitted)
            return;
        _lastSubmitted = text;
        TypedProperty?.Invoke();
    }
}
