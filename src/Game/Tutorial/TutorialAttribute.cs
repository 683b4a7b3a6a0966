using Game.Config;

namespace Game.Tutorial;

/// <summary>Stands on a lesson that comes when the player is shown an event for the first time.</summary>
/// <param name="presentationId">Only with the event of this name. Empty, with each of its kind.</param>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class TutorialAttribute(string id, EventPresentationKind kind, string presentationId = "") : Attribute, ITutorialDescriptor
{
    public string Id { get; } = id;

    public EventPresentationKind Kind { get; } = kind;

    public string PresentationId { get; } = presentationId;
}
