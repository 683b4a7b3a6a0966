namespace Engine;

/// <summary>Where an <see cref="EventInstance"/> stands between its start and its end.</summary>
public enum PlaybackState
{
    Playing = 0,

    /// <summary>The event is held in place until it is told to go on. No event authored so far holds itself.</summary>
    Sustaining = 1,

    Stopped = 2,

    /// <summary>The event was started in this frame and plays from the next update on.</summary>
    Starting = 3,

    /// <summary>The event fades out, or runs out after its "Stop" parameter was set.</summary>
    Stopping = 4,
}
