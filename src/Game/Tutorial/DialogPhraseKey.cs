namespace Game.Tutorial;

/// <summary>One line of a dialogue.</summary>
/// <param name="DialogId">Mostly that of the lesson in which it is said.</param>
/// <param name="Number">From 1.</param>
public readonly record struct DialogPhraseKey(string DialogId, int Number);
