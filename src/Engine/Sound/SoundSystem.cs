using System.Diagnostics.CodeAnalysis;
using System.IO;
using System.Linq;
using Engine.Synthesis;

namespace Engine;

/// <summary>
/// All that the game hears. Game code names events; what they sound like, how loud they are and on which
/// bus they play is authored in content/sounds. Main thread only.
/// </summary>
public static class SoundSystem
{
    /// <summary>The event that code plays when it has nothing to play.</summary>
    public const string SilentEvent = "event:/Void";

    static readonly Dictionary<string, EventDescription> _events = [];
    static readonly Dictionary<string, ParameterId> _parameterIds = [];
    static readonly Dictionary<ParameterId, float> _globalValues = [];
    static readonly List<EventPlayback> _playing = [];
    static readonly Stack<EventPlayback> _free = [];
    static readonly Bus[] _buses = CreateBuses();
    static SoundLibrary? _library;
    static bool _hasReadContent;

    internal static readonly ParameterId StopParameter = GetParameterId("Stop");

    static SoundSystem() => GameLoop.OnReset(Reset);

    public static IReadOnlyCollection<EventDescription> AllEvents => Events.Values;

    public static IEnumerable<string> EventPaths => Events.Keys;

    /// <summary>Whether every event stands still. What is started meanwhile waits too.</summary>
    public static bool IsPaused { get; set; }

    /// <summary>Whether the device is asleep: nothing sounds and no event goes on.</summary>
    public static bool IsSuspended { get; private set; }

    /// <summary>Where the player's ear is; sounds with a place lie to its left or right.</summary>
    public static Vector3 ListenerPosition { get; set; }

    /// <summary>The part that can be heard; none while the game is silent.</summary>
    internal static SoundOutput? Output { get; private set; }

    internal static SoundLibrary Library => _library ??= ReadLibrary();

    /// <summary>Lets events that start from now on be heard as soon as there is a device. <see cref="GameLoop.Reset"/> ends that.</summary>
    public static void Open()
    {
        Close();
        Output = new SoundOutput(_buses, Library, SpareFiles.Sounds, work => Task.Run(work));
    }

    /// <summary>
    /// Opens the sound device in the background, for that can take a quarter of a second. Without a device the game stays
    /// silent, and everything else here works as with one.
    /// </summary>
    public static void OpenDevice()
    {
        if (Output is not { } output)
            return;
        output.OpenDevice(ifNone: () =>
        {
            if (Output == output)
                Close();
        });
    }

    /// <summary>
    /// Makes all sounds in the background, those of the first events first, but for those that content wants later.
    /// Until then, or without this, each is made when it is first wanted.
    /// </summary>
    public static void PrepareAll() => Output?.Clips.Prepare(Events.Values.Where(static sound => !sound.Later).SelectMany(SoundsOf));

    public static void Close()
    {
        Output?.Dispose();
        Output = null;
    }

    /// <summary>Adds events beside those of content, or in place of them.</summary>
    public static void AddEvents(params ReadOnlySpan<EventDescription> events)
    {
        foreach (var description in events)
            _events[description.Path] = description;
    }

    public static bool HasEvent(string path) => TryGetEvent(path, out _);

    public static bool TryGetEvent(string path, [NotNullWhen(true)] out EventDescription? description) =>
        _events.TryGetValue(path, out description) || Events.TryGetValue(path, out description);

    /// <exception cref="KeyNotFoundException">There is no such event.</exception>
    public static EventDescription GetEvent(string path) => TryGetEvent(path, out var description)
        ? description
        : throw new KeyNotFoundException($"no sound event \"{path}\"{Nearest.Hint(path, EventPaths)}");

    /// <summary>Makes a new instance, not started. An empty reference gives the silent event.</summary>
    /// <exception cref="KeyNotFoundException">There is no such event.</exception>
    public static EventInstance CreateInstance(EventReference reference) =>
        CreateInstance(reference.IsSet ? reference.Path! : SilentEvent);

    /// <inheritdoc cref="CreateInstance(EventReference)"/>
    public static EventInstance CreateInstance(string path)
    {
        var description = GetEvent(path);
        if (!_free.TryPop(out var playback))
            playback = new EventPlayback();
        playback.Prepare(description);
        _playing.Add(playback);
        return new EventInstance(playback);
    }

    /// <summary>How many instances of an event go on now.</summary>
    public static int CountPlaying(string path)
    {
        int count = 0;
        foreach (var playback in _playing)
        {
            if (playback.State != PlaybackState.Stopped && playback.Event.Path == path)
                count++;
        }
        return count;
    }

    /// <exception cref="KeyNotFoundException">There is no such bus.</exception>
    public static Bus GetBus(string path) => Array.Find(_buses, bus => bus.Path == path)
        ?? throw new KeyNotFoundException($"no sound bus \"{path}\"{Nearest.Hint(path, _buses.Select(bus => bus.Path))}");

    /// <summary>The id of a parameter's name, the same in every event.</summary>
    public static ParameterId GetParameterId(string name)
    {
        if (!_parameterIds.TryGetValue(name, out var id))
            _parameterIds[name] = id = new ParameterId(_parameterIds.Count + 1);
        return id;
    }

    /// <summary>Moves a parameter that is global in every event that has it.</summary>
    public static void SetParameter(string name, float value) => _globalValues[GetParameterId(name)] = value;

    /// <summary>Lets the sound device sleep.</summary>
    public static void Suspend()
    {
        IsSuspended = true;
        Output?.Suspend();
    }

    public static void Resume()
    {
        IsSuspended = false;
        Output?.Resume();
    }

    /// <summary>Moves every event on by real seconds, whatever the game's time scale. Part of every frame.</summary>
    public static void Update(float seconds)
    {
        if (IsSuspended)
            return;
        Output?.Update(_playing);
        for (int i = _playing.Count - 1; i >= 0; i--)
        {
            var playback = _playing[i];
            playback.Update(seconds);
            if (!playback.IsFree)
                continue;
            _playing[i] = _playing[^1];
            _playing.RemoveAt(_playing.Count - 1);
            _free.Push(playback);
        }
    }

    internal static void Update() => Update(Time.UnscaledDelta);

    /// <summary>Lets tests hear without a device; sounds are made when they are asked for.</summary>
    internal static SoundOutput OpenSilently(SoundLibrary library)
    {
        Close();
        _library = library;
        Output = new SoundOutput(_buses, library, null, work => work());
        return Output;
    }

    internal static void Prepare(EventDescription description) => Output?.Clips.Prepare(SoundsOf(description));

    internal static float GetParameter(EventParameter parameter) =>
        _globalValues.TryGetValue(parameter.Id, out float value) ? value : parameter.Default;

    static Dictionary<string, EventDescription> Events
    {
        get
        {
            if (_hasReadContent)
                return _events;
            _hasReadContent = true;
            if (Assets.Find<SoundEvents>("sounds/events") is { } document)
            {
                foreach (var description in document.Events)
                    _events.TryAdd(description.Path, description);
            }

            return _events;
        }
    }

    static SoundLibrary ReadLibrary()
    {
        var library = new SoundLibrary();
        foreach (var problem in library.Problems)
            Assets.Report(problem);
        return library;
    }

    internal static IEnumerable<SoundName> SoundsOf(EventDescription description)
    {
        foreach (var source in description.Play)
        {
            foreach (int key in description.Keys)
            {
                for (int take = 0; take < description.Takes; take++)
                    yield return new SoundName(source.Name, key, take);
            }
        }

        if (description.End.Name != null)
            yield return new SoundName(description.End.Name);
        foreach (var parameter in description.Parameters)
        {
            if (parameter.Layer.Name != null)
                yield return new SoundName(parameter.Layer.Name);
        }
    }

    static void Reset()
    {
        Close();
        foreach (var playback in _playing)
        {
            playback.Forget();
            _free.Push(playback);
        }

        _playing.Clear();
        _events.Clear();
        _globalValues.Clear();
        _library = null;
        _hasReadContent = false;
        foreach (var bus in _buses)
        {
            bus.Volume = 1;
            bus.IsMuted = bus.IsPaused = false;
        }

        IsPaused = IsSuspended = false;
        ListenerPosition = default;
    }

    static Bus[] CreateBuses()
    {
        var master = new Bus("bus:/", 0, null);
        var sound = new Bus("bus:/Sound", 1, master);
        return [master, sound, new("bus:/Sound/FX", 2, sound), new("bus:/Sound/UI", 3, sound), new("bus:/Music", 4, master)];
    }
}
