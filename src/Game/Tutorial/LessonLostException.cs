namespace Game.Tutorial;

/// <summary>What a lesson speaks of is not there, so it cannot go on.</summary>
public sealed class LessonLostException(string what) : Exception($"The lesson has waited in vain for {what}.");
