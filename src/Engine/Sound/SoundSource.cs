namespace Engine;

/// <summary>The name of an effect or a score, as an event names what it plays.</summary>
public readonly record struct SoundSource(string Name)
{
    /// <exception cref="FormatException">There is no such sound.</exception>
    public static SoundSource Parse(string text) => SoundSystem.Library.Has(text)
        ? new SoundSource(text)
        : throw new FormatException($"no sound \"{text}\"{Nearest.Hint(text, SoundSystem.Library.Names)}");
}
