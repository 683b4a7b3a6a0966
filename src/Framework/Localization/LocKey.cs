using System.Linq;
using Engine;

namespace SVCore;

/// <summary>A text of the game by its table and its entry there. The game's own ones are found in the class LocKeys.</summary>
public readonly record struct LocKey(string? Table, string? Entry)
{
    public LocalizedString ToLocalizedString() => new(Table, Entry);

    /// <summary>In the player's language. Without an entry it says nothing.</summary>
    /// <param name="entryAsFallback">A missing text shows the entry alone, not the table as well.</param>
    public string Localize(bool entryAsFallback = false) => string.IsNullOrEmpty(Table) || string.IsNullOrEmpty(Entry) ? ""
        : LocalizationService.Get(Table, Entry) ?? (entryAsFallback ? Entry : ToString());

    public string Localize(params object?[] arguments) =>
        LocalizationService.Get(Table ?? "", Entry ?? "", arguments) is { Length: > 0 } text ? text
            : $"{this} {string.Concat(arguments.Select(argument => $"{argument} "))}";

    public override string ToString() => $"{Table}\\{Entry}";
}
