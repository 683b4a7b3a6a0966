using Engine;
using SVCore;

namespace Game.Shop;

/// <summary>Which letters a player's name may have, and how many. Every key is heard, also one that writes nothing.</summary>
public sealed class NameValidator : InputValidator
{
    /// <summary>The name stays shorter than this.</summary>
    public int MaxLength = 20;

    public EventReference TypeSound;

    /// <summary>Small and large ones count alike.</summary>
    public string Characters = "";

    public override char Validate(ref string text, ref int caret, char typed)
    {
        if (TypeSound.IsSet)
            CoreHub.SoundController.Play2DSound(TypeSound);
        if (text.Length >= MaxLength - 1 || !Characters.Contains(typed, StringComparison.OrdinalIgnoreCase))
            return '\0';
        text = text.Insert(caret, typed.ToString());
        caret++;
        return typed;
    }
}
