namespace Engine;

/// <summary>How a bus changes while an event plays: an event that does only this is a snapshot.</summary>
[Authored]
public sealed class BusMix
{
    [field: Authored]
    public Bus Bus { get; init; } = SoundSystem.GetBus("bus:/Music");

    /// <summary>Decibels.</summary>
    [field: Authored]
    public float Volume { get; init; }

    /// <summary>Hertz above which the bus is muffled; 0 leaves it clear.</summary>
    [field: Authored]
    public float Lowpass { get; init; }
}
