using Engine;

namespace SVCore;

/// <summary>Lets every character into the field beside it, whatever checks were set before.</summary>
public sealed class TypeSound : Behaviour
{
    public InputField? InputField;

    protected override void OnWake()
    {
        if (InputField.IsAlive())
            InputField.CharacterValidation += static (_, _, typed) => typed;
    }
}
