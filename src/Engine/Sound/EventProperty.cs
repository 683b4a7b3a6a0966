namespace Engine;

/// <summary>A note from the author of an event to the game code, such as "NoLoop".</summary>
[Authored]
public sealed class EventProperty
{
    [field: Authored]
    public string Name { get; init; } = "";

    [field: Authored]
    public string Value { get; init; } = "";
}
