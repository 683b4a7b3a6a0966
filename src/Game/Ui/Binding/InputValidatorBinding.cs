using Binding.Base;
using Core.Bindings.Components;
using Engine;

namespace Game.Ui;

public class InputValidatorProperty(InputValidator? startValue = null) : Property<InputValidator?>(startValue);

/// <summary>Gives its input field the rule for what may be typed.</summary>
[Requires(typeof(InputField))]
public class InputValidatorBinding : BaseBinding<InputValidatorProperty>
{
    protected override void OnValueUpdated(bool instant) => Get<InputField>()!.Validator = TypedProperty!.Value;
}
