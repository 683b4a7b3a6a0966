namespace Engine;

/// <summary>
/// A sound event as content names it: "event:/UI/Button". An empty reference is allowed
/// everywhere and means that nothing shall be heard.
/// </summary>
public readonly record struct EventReference(string? Path) : IParsable<EventReference>
{
    public bool IsSet => !string.IsNullOrEmpty(Path);

    public static EventReference Parse(string text, IFormatProvider? provider = null) => new(text);

    public static bool TryParse(string? text, IFormatProvider? provider, out EventReference reference)
    {
        reference = new(text);
        return true;
    }

    public override string ToString() => Path ?? "";
}
