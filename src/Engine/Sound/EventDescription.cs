namespace Engine;

/// <summary>What content says about one event: how long it lasts, which parameters and properties it has.</summary>
public sealed class EventDescription
{
    internal EventDescription(string path, Bus bus)
    {
        Path = path;
        Bus = bus;
    }

    public string Path { get; }

    public Bus Bus { get; }

    /// <summary>Milliseconds from start to end; of a loop, one round.</summary>
    public int Length => (int)MathF.Round(Seconds * 1000);

    /// <summary>Goes round until it is stopped or its parameter "Stop" becomes 1.</summary>
    public bool Loops { get; internal init; }

    public IReadOnlyList<EventParameter> Parameters { get; internal init; } = [];

    /// <summary>Notes from the author to the game code, such as "NoLoop".</summary>
    public IReadOnlyDictionary<string, string> Properties { get; internal init; } = new Dictionary<string, string>();

    internal float Seconds { get; init; }

    /// <summary>Seconds that a stop takes when it may fade out.</summary>
    internal float Fade { get; init; }

    /// <summary>Seconds that go on sounding after "Stop" was set to 1.</summary>
    internal float Tail { get; init; }

    public bool HasProperty(string name) => Properties.ContainsKey(name);

    public SoundResult GetParameter(string name, out EventParameter? parameter)
    {
        foreach (var candidate in Parameters)
        {
            if (candidate.Name == name)
            {
                parameter = candidate;
                return SoundResult.Ok;
            }
        }

        parameter = null;
        return SoundResult.UnknownParameter;
    }

    /// <summary>Asks for the sounds of this event to be made now, in the background, so that the first start is on time.</summary>
    public void LoadSampleData()
    {
    }

    internal int IndexOf(ParameterId id)
    {
        for (int i = 0; i < Parameters.Count; i++)
        {
            if (Parameters[i].Id == id)
                return i;
        }

        return -1;
    }

    public override string ToString() => Path;
}
