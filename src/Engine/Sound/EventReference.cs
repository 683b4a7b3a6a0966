namespace Engine;

/// <summary>
/// A sound event as content names it: "event:/UI/Button". An empty reference is allowed
/// everywhere and means that nothing shall be heard.
/// </summary>
public readonly record struct EventReference(string? Path)
{
    public bool IsSet => !string.IsNullOrEmpty(Path);

    /// <exception cref="FormatException">There is no such event.</exception>
    public static EventReference Parse(string text)
    {
        if (text != "" && SoundSystem.AllEvents.Count > 0 && !SoundSystem.HasEvent(text))
            throw new FormatException($"no sound event \"{text}\"{Nearest.Hint(text, SoundSystem.EventPaths)}");
        return new EventReference(text);
    }

    public override string ToString() => Path ?? "";
}
