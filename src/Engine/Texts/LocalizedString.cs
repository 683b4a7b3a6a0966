namespace Engine;

/// <summary>A text of the game by its table and its key, whatever the language. Without a key it says nothing.</summary>
public readonly record struct LocalizedString(string? Table, string? Key)
{
    public const string UsualTable = "Common";

    public bool IsEmpty => string.IsNullOrEmpty(Key);

    /// <summary>The text in the language that the player has chosen.</summary>
    public string Get(params object?[] arguments) => IsEmpty ? "" : Texts.Get(Table ?? UsualTable, Key!, arguments);

    /// <summary>Reads "Table//Key", or a key of the usual table.</summary>
    /// <exception cref="FormatException">There is no such text.</exception>
    public static LocalizedString Parse(string text)
    {
        if (text == "")
            return default;
        var bar = text.IndexOf("//", StringComparison.Ordinal);
        var (table, key) = bar < 0 ? (UsualTable, text) : (text[..bar], text[(bar + 2)..]);
        return Texts.Find(table, key) != null ? new(table, key)
            : throw new FormatException($"no text \"{key}\" in table \"{table}\"{Nearest.Hint(key, Texts.Keys(table))}");
    }
}
