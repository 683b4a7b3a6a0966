namespace Game.Tutorial;

/// <summary>Stands on the class of a lesson and says when it comes.</summary>
public interface ITutorialDescriptor
{
    /// <summary>Under which saves remember the lesson.</summary>
    string Id { get; }
}
