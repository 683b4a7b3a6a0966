using System.Linq;

namespace Engine;

/// <summary>
/// What content says about one event: what it plays and how, how long it lasts, which parameters it has.
/// docs/sound.md explains the attributes to authors.
/// </summary>
[Authored]
public sealed class EventDescription
{
    [Authored] Bus? _bus;
    [Authored] bool _loops;
    [Authored] float _seconds;
    float? _duck;

    [field: Authored]
    public string Path { get; init; } = "";

    /// <summary>The sounds that can be heard. Of several, one is chosen each time, and never the same twice in a row.</summary>
    [field: Authored]
    public SoundSource[] Play { get; init; } = [];

    /// <summary>Semitones by which the sound is moved, one after the other in quick repeats: coins climb.</summary>
    [field: Authored]
    public int[] Keys { get; init; } = [0];

    /// <summary>The number of takes of the same sound, so that steps never sound twice the same.</summary>
    [field: Authored]
    public int Takes { get; init; } = 1;

    /// <summary>Bars of a piece at which it may begin, used in turn.</summary>
    [field: Authored]
    public int[] Starts { get; init; } = [];

    /// <summary>The sound with which a loop ends when its parameter "Stop" becomes 1.</summary>
    [field: Authored]
    public SoundSource End { get; init; }

    /// <summary>Decibels.</summary>
    [field: Authored]
    public float Volume { get; init; }

    /// <summary>Decibels by which each playing may be louder or softer.</summary>
    [field: Authored]
    public float Vary { get; init; } = 1;

    /// <summary>Semitones by which each playing may be higher or lower.</summary>
    [field: Authored]
    public float Detune { get; init; }

    /// <summary>How many of this event may sound at once; one loop, three of all others.</summary>
    [field: Authored]
    public int Most { get; init; }

    /// <summary>How important the event is. When all voices are taken, a higher number takes one from a lower.</summary>
    [field: Authored]
    public int Priority { get; init; }

    /// <summary>
    /// Whether the sound is made when it is first wanted, and not already when the game starts: few players come to every room.
    /// </summary>
    [field: Authored]
    public bool Later { get; init; }

    /// <summary>Seconds that a stop takes when it may fade out.</summary>
    [field: Authored]
    public float Fade { get; init; } = 0.05f;

    /// <summary>How buses change while the event plays. Without a sound of its own it plays until it is stopped.</summary>
    [field: Authored]
    public List<BusMix> Mix { get; init; } = [];

    [field: Authored]
    public List<EventParameter> Parameters { get; init; } = [];

    [field: Authored]
    public List<EventProperty> Properties { get; init; } = [];

    /// <summary>The bus on which the event plays; told by the path when content does not say it.</summary>
    public Bus Bus
    {
        get => _bus ??= SoundSystem.GetBus(UsualBus());
        init => _bus = value;
    }

    string UsualBus()
    {
        if (Path.StartsWith("event:/UI/", StringComparison.Ordinal))
            return "bus:/Sound/UI";
        return Path.StartsWith("event:/Music/", StringComparison.Ordinal) ? "bus:/Music" : "bus:/Sound/FX";
    }

    /// <summary>Whether the event goes round until it is stopped or its parameter "Stop" becomes 1.</summary>
    public bool Loops
    {
        get => _loops || IsSnapshot || (Play.Length > 0 && SoundSystem.Library.Loops(Play[0].Name));
        init => _loops = value;
    }

    /// <summary>Seconds from start to end; of a loop, one round. Known without making the sound.</summary>
    public float Seconds
    {
        get
        {
            if (_seconds == 0)
                _seconds = Play.Select(source => (float)SoundSystem.Library.Length(source.Name)).DefaultIfEmpty().Max();
            return _seconds;
        }
        init => _seconds = value;
    }

    /// <summary>Milliseconds from start to end.</summary>
    public int Length => (int)MathF.Round(Seconds * 1000);

    /// <summary>Seconds that go on sounding after "Stop" was set to 1.</summary>
    internal float Tail => End.Name == null ? Fade : (float)SoundSystem.Library.Length(End.Name);

    internal int MostAtOnce => Most > 0 ? Most : Loops ? 1 : 3;

    /// <summary>How the event was last heard. The next time it is heard in another way.</summary>
    internal PastSound Last { get; set; } = new(double.MinValue, Turn: -1, Variant: -1, Take: -1);

    /// <summary>Decibels by which music steps back, as the author of the sound wrote it.</summary>
    internal float Duck => _duck ??= Play.Select(source => (float)SoundSystem.Library.Duck(source.Name)).DefaultIfEmpty().Max();

    bool IsSnapshot => Mix.Count > 0 && Play.Length == 0 && _seconds == 0;

    public bool HasProperty(string name) => Properties.Exists(property => property.Name == name);

    public SoundResult GetParameter(string name, out EventParameter? parameter)
    {
        parameter = Parameters.Find(candidate => candidate.Name == name);
        return parameter == null ? SoundResult.UnknownParameter : SoundResult.Ok;
    }

    /// <summary>Has the sounds of this event made now, in the background, so that the first start is on time.</summary>
    public void LoadSampleData() => SoundSystem.Prepare(this);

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

    /// <param name="At">When the event began.</param>
    /// <param name="Turn">Its turn in the row of keys and starts.</param>
    /// <param name="Variant">Which of its sounds was heard.</param>
    /// <param name="Take">Which take of that sound.</param>
    internal readonly record struct PastSound(double At, int Turn, int Variant, int Take);
}
