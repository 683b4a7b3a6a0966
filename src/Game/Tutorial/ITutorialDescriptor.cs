namespace Game.Tutorial;

/// <summary>An attribute on the class of a lesson, which says when the lesson comes.</summary>
public interface ITutorialDescriptor
{
    /// <summary>The name under which saves remember the lesson.</summary>
    string Id { get; }
}
