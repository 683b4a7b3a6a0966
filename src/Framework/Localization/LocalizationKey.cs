using Engine;

namespace SVCore;

/// <summary>The name of a text of the framework. The game's own texts have a <see cref="LocKey"/>.</summary>
public readonly record struct LocalizationKey(string? Table, string? Entry)
{
    public LocalizedString ToLocalizedString() => new(Table, Entry);

    /// <inheritdoc cref="LocKey.Localize(bool)"/>
    public string Localize(bool entryAsFallback = false) =>
        LocalizationService.Get(Table ?? "", Entry ?? "") ?? (entryAsFallback ? Entry ?? "" : ToString());

    public override string ToString() => $"{Table}\\{Entry}";
}
