namespace Engine;

/// <summary>An animation that was set or queued on a track, and those who want to know how it fares.</summary>
public sealed class FigureEntry
{
    /// <summary>Seconds in which the look before gives way to the new one, unless somebody says more.</summary>
    public const float UsualMix = 0.2f;

    internal FigureEntry(FigureAnimation? animation, bool loops, float delay = 0) => (Animation, Loops, Delay) = (animation, loops, delay);

    /// <summary>The name of the animation; empty when the track was cleared.</summary>
    public string Name => Animation?.Name ?? "";

    public bool Loops { get; }

    /// <summary>Seconds between the end of the entry before it and its start.</summary>
    public float Delay { get; }

    public float Mix { get; set; } = UsualMix;

    /// <summary>Called when the animation begins to play, with the next frame, so that there is time to listen.</summary>
    public event Action<FigureEntry>? Started;

    /// <summary>Called when the animation reaches its end; when it loops, with every turn.</summary>
    public event Action<FigureEntry>? Completed;

    /// <summary>Called when another animation took its place, or the track was cleared.</summary>
    public event Action<FigureEntry>? Ended;

    internal FigureAnimation? Animation { get; }

    internal float Length => Animation?.Length ?? 0;

    internal float Time { get; set; }

    /// <summary>The moment at which the entry that waits behind this one may begin.</summary>
    internal float GivesWayAt { get; set; }

    internal bool IsAnnounced { get; set; }

    internal void GiveWay() => GivesWayAt = Loops && Length > 0 ? (MathF.Floor(Time / Length) + 1) * Length : Length;

    internal void RaiseStarted() => Started?.Invoke(this);

    internal void RaiseCompleted() => Completed?.Invoke(this);

    internal void RaiseEnded() => Ended?.Invoke(this);
}

/// <summary>
/// Plays the animations of a figure one after the other, on tracks that lie over each other. For figures without an animator.
/// </summary>
public sealed class FigureTracks(Figure figure)
{
    sealed class Track
    {
        public FigureEntry? Current;
        public readonly Queue<FigureEntry> Next = new();
    }

    readonly List<Track> _tracks = [];

    /// <summary>Called for all entries, like the events of each of them.</summary>
    public event Action<FigureEntry>? Started, Completed, Ended;

    /// <summary>Plays an animation now, in place of all that the track has. Fails when the figure has none of that name.</summary>
    public FigureEntry Set(int track, string animation, bool loop)
    {
        var entry = new FigureEntry(Find(animation), loop);
        TrackAt(track).Next.Clear();
        Play(track, entry);
        return entry;
    }

    /// <summary>Plays an animation when those before it on the track have ended; a looping one ends with its turn.</summary>
    public FigureEntry Queue(int track, string animation, bool loop, float delay = 0)
    {
        var entry = new FigureEntry(Find(animation), loop, delay);
        var t = TrackAt(track);
        t.Current ??= new FigureEntry(null, false);
        if (t.Next.Count == 0)
            t.Current.GiveWay();
        t.Next.Enqueue(entry);
        return entry;
    }

    /// <summary>Empties a track; the figure returns to what the others show.</summary>
    public void Clear(int track, float mix = 0)
    {
        var t = TrackAt(track);
        t.Next.Clear();
        if (t.Current != null)
            Play(track, new(null, false) { Mix = mix });
    }

    /// <summary>The animation that a track plays now, or nothing.</summary>
    public FigureEntry? GetCurrent(int track) =>
        track < _tracks.Count && _tracks[track].Current is { Animation: not null } entry ? entry : null;

    public void Advance(float seconds)
    {
        for (var i = 0; i < _tracks.Count; i++)
            Advance(i, _tracks[i], seconds);
    }

    void Advance(int index, Track track, float seconds)
    {
        if (track.Current is not { } entry)
            return;
        Announce(entry);
        if (track.Current != entry)
            return;
        var before = entry.Time;
        entry.Time += seconds;
        if (entry.Animation != null && HasCompleted(entry, before))
        {
            Completed?.Invoke(entry);
            entry.RaiseCompleted();
            if (track.Current != entry)
                return;
        }
        if (track.Next.TryPeek(out var next) && entry.Time >= entry.GivesWayAt + next.Delay)
        {
            track.Next.Dequeue();
            Play(index, next);
            next.Time = entry.Time - entry.GivesWayAt - next.Delay;
            if (track.Next.Count > 0)
                next.GiveWay();
            entry = next;
            Announce(entry);
        }
        Show(index, entry);
        if (entry.Animation == null && entry.Time >= entry.Mix && track.Next.Count == 0)
            track.Current = null;
    }

    static bool HasCompleted(FigureEntry entry, float before) => entry.Loops && entry.Length > 0
        ? MathF.Floor(entry.Time / entry.Length) > MathF.Floor(before / entry.Length)
        : before < entry.Length && entry.Time >= entry.Length;

    void Play(int index, FigureEntry entry)
    {
        var track = TrackAt(index);
        var left = track.Current;
        track.Current = entry;
        figure.Begin(index, entry.Animation);
        Show(index, entry);
        if (left?.Animation == null)
            return;
        Ended?.Invoke(left);
        left.RaiseEnded();
    }

    void Show(int index, FigureEntry entry)
    {
        var time = entry.Loops && entry.Length > 0 ? entry.Time % entry.Length : Math.Min(entry.Time, entry.Length);
        figure.Show(index, time, entry.Mix <= 0 ? 1 : Math.Min(entry.Time / entry.Mix, 1));
    }

    void Announce(FigureEntry entry)
    {
        if (entry.IsAnnounced)
            return;
        entry.IsAnnounced = true;
        if (entry.Animation == null)
            return;
        Started?.Invoke(entry);
        entry.RaiseStarted();
    }

    Track TrackAt(int index)
    {
        while (_tracks.Count <= index)
            _tracks.Add(new());
        return _tracks[index];
    }

    FigureAnimation Find(string name)
    {
        if (figure.Data.FindAnimation(name) is { } found)
            return found;
        var hint = Nearest.Hint(name, figure.Data.Animations.ConvertAll(a => a.Name));
        throw new ArgumentException($"{figure.Data.Name} has no animation \"{name}\"{hint}.");
    }
}
