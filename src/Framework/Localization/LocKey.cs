using System.Linq;
using Engine;

namespace SVCore;

/// <summary>The name of a text: its table and its entry there. The class LocKeys has the names of all texts of the game.</summary>
public readonly record struct LocKey(string? Table, string? Entry)
{
    public LocalizedString ToLocalizedString() => new(Table, Entry);

    /// <summary>The text in the player's language; empty for an empty name.</summary>
    /// <param name="entryAsFallback">Shows only the entry of a missing text, without its table.</param>
    public string Localize(bool entryAsFallback = false)
    {
        if (string.IsNullOrEmpty(Table) || string.IsNullOrEmpty(Entry))
            return "";
        return LocalizationService.Get(Table, Entry) ?? (entryAsFallback ? Entry : ToString());
    }

    public string Localize(params object?[] arguments)
    {
        var text = LocalizationService.Get(Table ?? "", Entry ?? "", arguments);
        if (!string.IsNullOrEmpty(text))
            return text;
        return $"{this} {string.Concat(arguments.Select(argument => $"{argument} "))}";
    }

    public override string ToString() => $"{Table}\\{Entry}";
}
