using Engine;
using SVCore;

namespace Game.Shop;

/// <summary>Decides which letters a player's name may have, and how many. Every key makes a sound, also one that writes nothing.</summary>
public sealed class NameValidator : InputValidator
{
    /// <summary>The length that no name reaches: 20 allows names of 19 letters.</summary>
    public int MaxLength = 20;

    public EventReference TypeSound;

    /// <summary>The letters that are allowed. Each stands for its small and its capital letter.</summary>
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
