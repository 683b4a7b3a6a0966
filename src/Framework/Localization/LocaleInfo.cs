namespace SVCore;

/// <summary>A language in the list that the player chooses from.</summary>
/// <param name="Name">As its speakers call it.</param>
public readonly record struct LocaleInfo(string Name, string Code);
