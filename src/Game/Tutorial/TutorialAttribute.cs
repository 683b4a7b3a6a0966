using Game.Config;

namespace Game.Tutorial;

/// <summary>Marks a lesson that comes when the player is shown an event for the first time.</summary>
/// <param name="kind">The kind of event that the lesson is about.</param>
/// <param name="presentationId">The name of the only event with which the lesson comes. Empty when it comes with each of its kind.</param>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class TutorialAttribute(string id, EventPresentationKind kind, string presentationId = "") : Attribute, ITutorialDescriptor
{
    public string Id { get; } = id;

    public EventPresentationKind Kind { get; } = kind;

    public string PresentationId { get; } = presentationId;
}
