namespace Game.Tutorial;

/// <summary>Ends a lesson, because something that it speaks of is not there.</summary>
public sealed class LessonLostException(string what) : Exception($"The lesson has waited in vain for {what}.");
