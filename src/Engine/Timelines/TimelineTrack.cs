namespace Engine;

/// <summary>A line of clips for one scene object or component. Mark classes of your own with <see cref="AuthoredAttribute"/>.</summary>
[Authored]
public abstract class TimelineTrack
{
    [Authored] EngineObject? _binding;
    [Authored] TimelineClip[] _clips = [];

    /// <summary>The object or component that the clips act upon.</summary>
    public EngineObject? Binding { get => _binding; set => _binding = value; }

    public TimelineClip[] Clips { get => _clips; set => _clips = value; }

    /// <summary>The component of the bound object that the mixer is given, or the object itself.</summary>
    protected internal virtual Type BoundType => typeof(SceneObject);

    internal EngineObject? Bound =>
        _binding is SceneObject o && typeof(Component).IsAssignableFrom(BoundType) ? o.Get(BoundType) : _binding;

    /// <summary>Makes what puts the clips together, once for each time the timeline is played.</summary>
    protected internal abstract TimelineMixer CreateMixer(int inputCount);
}

/// <summary>A stretch of time on a track, and what is to happen in it.</summary>
[Authored]
public abstract class TimelineClip
{
    [Authored] float _start, _duration;

    /// <summary>Seconds from the start of the timeline.</summary>
    public float Start { get => _start; set => _start = value; }

    public float Duration { get => _duration; set => _duration = value; }

    public float End => _start + _duration;

    /// <summary>Makes what the mixer gets to see of this clip. Usually a copy of the clip's own values.</summary>
    protected internal abstract object CreateBehaviour();
}

/// <summary>A clip as it is at this moment.</summary>
/// <param name="Weight">1 inside the clip, 0 outside.</param>
/// <param name="Time">Seconds since the clip's start.</param>
public readonly record struct TimelineInput(object Behaviour, float Weight, float Time, float Duration)
{
    /// <summary>How far along the clip is, 0 to 1.</summary>
    public float Phase => Duration > 0 ? Math.Clamp(Time / Duration, 0, 1) : 1;
}

/// <summary>Applies the clips of a track to what the track is bound to, every frame while the timeline plays.</summary>
public abstract class TimelineMixer
{
    /// <param name="inputs">All clips of the track in their order, also those that are not active.</param>
    public abstract void Process(EngineObject? bound, ReadOnlySpan<TimelineInput> inputs);
}
