namespace Engine;

/// <summary>Plays a scene that was written beforehand: tracks of clips that act upon scene objects.</summary>
public sealed class TimelineDirector : Behaviour
{
    sealed class Playing(TimelineTrack track, TimelineMixer mixer)
    {
        readonly object[] _behaviours = Array.ConvertAll(track.Clips, c => c.CreateBehaviour());
        readonly TimelineInput[] _inputs = new TimelineInput[track.Clips.Length];

        public void Process(float time)
        {
            for (var i = 0; i < _inputs.Length; i++)
            {
                var clip = track.Clips[i];
                var isActive = time >= clip.Start && time <= clip.End;
                _inputs[i] = new(_behaviours[i], isActive ? 1 : 0, time - clip.Start, clip.Duration);
            }
            mixer.Process(track.Bound, _inputs);
        }

        /// <summary>The first end of a clip after one moment and before another.</summary>
        public float NextEnd(float after, float before)
        {
            foreach (var clip in track.Clips)
                if (clip.End > after && clip.End < before)
                    before = clip.End;
            return before;
        }
    }

    [Authored] TimelineTrack[] _tracks = [];
    [Authored] bool _playOnStart, _isUnscaled;
    Playing[]? _playing;

    public TimelineTrack[] Tracks { get => _tracks; set => _tracks = value; }

    public bool PlayOnStart { get => _playOnStart; set => _playOnStart = value; }

    /// <summary>Whether the scene also plays while the game stands still.</summary>
    public bool IsUnscaled { get => _isUnscaled; set => _isUnscaled = value; }

    /// <summary>Called when the scene has reached its end.</summary>
    public event Action? Completed;

    public bool IsPlaying => _playing != null;

    /// <summary>Seconds since it was started.</summary>
    public float Elapsed { get; private set; }

    /// <summary>Seconds from the start to the end of the last clip.</summary>
    public float Duration
    {
        get
        {
            var end = 0f;
            foreach (var track in _tracks)
                foreach (var clip in track.Clips)
                    end = Math.Max(end, clip.End);
            return end;
        }
    }

    /// <summary>Plays the scene from the start. The first moment shows at once.</summary>
    public void Play()
    {
        Elapsed = 0;
        _playing = Array.ConvertAll(_tracks, t => new Playing(t, t.CreateMixer(t.Clips.Length)));
        Show(0);
    }

    /// <summary>Ends the scene and leaves everything where it is.</summary>
    public void Stop() => _playing = null;

    protected internal override void OnStart()
    {
        if (_playOnStart && !IsPlaying)
            Play();
    }

    protected internal override void OnLateUpdate()
    {
        if (_playing == null)
            return;
        var end = Math.Min(Elapsed + (_isUnscaled ? Time.UnscaledDelta : Time.Delta), Duration);
        // Every clip is shown at its very end, so that what it moved arrives.
        while (_playing != null && Elapsed < end)
        {
            var next = end;
            foreach (var track in _playing)
                next = track.NextEnd(Elapsed, next);
            Elapsed = next;
            Show(next);
        }
        if (_playing == null || Elapsed < Duration)
            return;
        _playing = null;
        Completed?.Invoke();
    }

    void Show(float time)
    {
        if (_playing == null)
            return;
        foreach (var track in _playing)
        {
            try
            {
                track.Process(time);
            }
            catch (Exception e)
            {
                Log.Exception(e, this);
            }
        }
    }
}
