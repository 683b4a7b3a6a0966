namespace Engine;

/// <summary>
/// A group of sounds that are made louder, muted or paused together. What is set on a bus holds for
/// the buses under it too.
/// </summary>
public sealed class Bus
{
    internal Bus(string path, int index, Bus? parent)
    {
        Path = path;
        Index = index;
        Parent = parent;
    }

    public string Path { get; }

    /// <summary>How loud the bus is: 1 is as authored, 0 is silent.</summary>
    public float Volume { get; set => field = Loudness.Sane(value); } = 1;

    public bool IsMuted { get; set; }

    /// <summary>Whether the sounds on the bus stand still. They go on from the same place.</summary>
    public bool IsPaused { get; set; }

    /// <exception cref="KeyNotFoundException">There is no such bus.</exception>
    public static Bus Parse(string path) => SoundSystem.GetBus(path);

    internal int Index { get; }

    internal Bus? Parent { get; }

    internal bool IsMusic => Path == "bus:/Music";

    internal bool StandsStill => IsPaused || Parent is { StandsStill: true };
}
