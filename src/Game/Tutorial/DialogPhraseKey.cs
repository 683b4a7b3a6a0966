namespace Game.Tutorial;

/// <summary>Names a line of a dialogue.</summary>
/// <param name="DialogId">Mostly the id of the lesson in which the line is said.</param>
/// <param name="Number">Counted from 1.</param>
public readonly record struct DialogPhraseKey(string DialogId, int Number);
