using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// All that the game hears. Game code names events; what they sound like, how loud they are and on which
/// bus they play is authored in content/sounds/events.xml. Main thread only.
/// </summary>
public static class SoundSystem
{
    /// <summary>What code plays when it has nothing to play.</summary>
    public const string SilentEvent = "event:/Void";

    static readonly Dictionary<string, EventDescription> Events = [];
    static readonly Dictionary<string, ParameterId> ParameterIds = [];
    static readonly List<EventPlayback> Playing = [];
    static readonly Stack<EventPlayback> Free = [];
    static readonly Bus[] Buses = CreateBuses();

    internal static readonly ParameterId StopParameter = GetParameterId("Stop");

    public static IReadOnlyCollection<EventDescription> AllEvents => Events.Values;

    /// <summary>Every event stands still. What is started meanwhile waits too.</summary>
    public static bool IsPaused { get; set; }

    /// <summary>The device is asleep: nothing sounds and no event goes on.</summary>
    public static bool IsSuspended { get; private set; }

    /// <summary>Where the player's ear is; sounds with a place lie to its left or right.</summary>
    public static Vector3 ListenerPosition { get; set; }

    /// <summary>Reads content/sounds or a folder like it, in addition to what is there.</summary>
    public static void Load(string folder)
    {
        string file = System.IO.Path.Combine(folder, "events.xml");
        AddEvents(System.IO.File.ReadAllText(file), file);
    }

    /// <summary>Adds events from the text of an events document.</summary>
    public static void AddEvents(string xml, string file = "events.xml")
    {
        foreach (var description in EventDocument.Read(xml, file))
            Events[description.Path] = description;
    }

    public static bool HasEvent(string path) => Events.ContainsKey(path);

    public static bool TryGetEvent(string path, [NotNullWhen(true)] out EventDescription? description) =>
        Events.TryGetValue(path, out description);

    /// <exception cref="KeyNotFoundException">There is no such event.</exception>
    public static EventDescription GetEvent(string path) => Events.TryGetValue(path, out var description)
        ? description
        : throw new KeyNotFoundException($"no sound event \"{path}\"; near: \"{Nearest.Name(path, Events.Keys)}\"");

    /// <summary>A new instance, not started. An empty reference gives the silent event.</summary>
    /// <exception cref="KeyNotFoundException">There is no such event.</exception>
    public static EventInstance CreateInstance(EventReference reference) =>
        CreateInstance(reference.IsSet ? reference.Path! : SilentEvent);

    /// <inheritdoc cref="CreateInstance(EventReference)"/>
    public static EventInstance CreateInstance(string path)
    {
        var description = GetEvent(path);
        if (!Free.TryPop(out var playback))
            playback = new EventPlayback();
        playback.Prepare(description);
        Playing.Add(playback);
        return new EventInstance(playback);
    }

    /// <exception cref="KeyNotFoundException">There is no such bus.</exception>
    public static Bus GetBus(string path)
    {
        foreach (var bus in Buses)
        {
            if (bus.Path == path)
                return bus;
        }

        throw new KeyNotFoundException($"no sound bus \"{path}\"; near: \"{Nearest.Name(path, BusPaths)}\"");
    }

    /// <summary>The id of a parameter's name, the same in every event.</summary>
    public static ParameterId GetParameterId(string name)
    {
        if (!ParameterIds.TryGetValue(name, out var id))
            ParameterIds[name] = id = new ParameterId(ParameterIds.Count + 1);
        return id;
    }

    /// <summary>Lets the sound device sleep, as when the window is hidden.</summary>
    public static void Suspend() => IsSuspended = true;

    public static void Resume() => IsSuspended = false;

    /// <summary>Moves every event on by real seconds, whatever the game's time scale. Called once a frame.</summary>
    public static void Update(float seconds)
    {
        for (int i = Playing.Count - 1; i >= 0; i--)
        {
            var playback = Playing[i];
            if (!IsPaused && !IsSuspended)
                playback.Update(seconds);
            if (!playback.IsFree)
                continue;
            Playing[i] = Playing[^1];
            Playing.RemoveAt(Playing.Count - 1);
            Free.Push(playback);
        }
    }

    /// <summary>Forgets all events and ends all sounds, as if the program had just begun.</summary>
    public static void Reset()
    {
        foreach (var playback in Playing)
        {
            playback.Forget();
            Free.Push(playback);
        }

        Playing.Clear();
        Events.Clear();
        foreach (var bus in Buses)
        {
            bus.Volume = 1;
            bus.IsMuted = bus.IsPaused = false;
        }

        IsPaused = IsSuspended = false;
        ListenerPosition = default;
    }

    internal static IEnumerable<string> BusPaths => Array.ConvertAll(Buses, bus => bus.Path);

    static Bus[] CreateBuses()
    {
        var master = new Bus("bus:/", 0, null);
        var sound = new Bus("bus:/Sound", 1, master);
        return [master, sound, new("bus:/Sound/FX", 2, sound), new("bus:/Sound/UI", 3, sound), new("bus:/Music", 4, master)];
    }
}
