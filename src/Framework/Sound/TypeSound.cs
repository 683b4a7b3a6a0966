using Engine;

namespace SVCore;

/// <summary>Lets the player write all characters into a field, whatever checks were set before.</summary>
public sealed class TypeSound : Behaviour
{
    public InputField? InputField;

    protected override void OnWake()
    {
        if (InputField.IsAlive())
            InputField.CharacterValidation += static (_, _, typed) => typed;
    }
}
