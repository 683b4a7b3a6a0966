namespace Engine;

/// <summary>The document content/sounds/events.xml: every event that game code and content can name.</summary>
sealed class SoundEvents : Asset
{
    [Authored] readonly List<EventDescription> _events = [];

    public IReadOnlyList<EventDescription> Events => _events;
}
