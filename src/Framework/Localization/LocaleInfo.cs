namespace SVCore;

/// <summary>A language in the list that the player chooses from.</summary>
/// <param name="Name">The language's name in the language itself.</param>
public readonly record struct LocaleInfo(string Name, string Code);
