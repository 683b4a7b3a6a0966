using Binding.Base;
using Core.Bindings.Components;
using Engine;

namespace Binding;

public class InputValidatorProperty(InputValidator? startValue = null) : Property<InputValidator?>(startValue);

/// <summary>Gives its input field the rule for what may be typed.</summary>
[Requires(typeof(InputField))]
public class InputValidatorBinding : BaseBinding<InputValidatorProperty>
{
    InputField _inputField = null!;

    protected override void OnWake()
    {
        _inputField = Get<InputField>()!;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant) => _inputField.Validator = TypedProperty!.Value;
}
