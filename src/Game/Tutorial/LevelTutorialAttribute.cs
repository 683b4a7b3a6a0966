using Game.Models;

namespace Game.Tutorial;

/// <summary>Marks a lesson that belongs to a level.</summary>
/// <param name="level">Restaurant and level, such as "1-7".</param>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class LevelTutorialAttribute(string id, string level, LevelTutorialTrigger trigger) : Attribute, ITutorialDescriptor
{
    public string Id { get; } = id;

    public LevelId LevelId { get; } = LevelId.Parse(level);

    public LevelTutorialTrigger Trigger { get; } = trigger;
}
