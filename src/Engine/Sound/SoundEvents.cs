namespace Engine;

/// <summary>The document content/sounds/events.xml: every event that game code and content can name.</summary>
sealed class SoundEvents : Asset, IContentCheck
{
    [Authored] readonly List<EventDescription> _events = [];

    public IReadOnlyList<EventDescription> Events => _events;

    void IContentCheck.CheckContent(Action<string> report)
    {
        var known = new HashSet<string>();
        foreach (var description in _events)
            if (!known.Add(description.Path))
                Assets.Report(description, $"there is another event \"{description.Path}\"");
    }
}
