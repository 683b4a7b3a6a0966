using System.Threading;

namespace Engine.Synthesis;

/// <summary>
/// The sounds that have been made. Asking for one that is not there has it made in the background, so the answer
/// comes some milliseconds later. Effects stay; of long pieces only the one asked for last is kept.
/// </summary>
/// <param name="run">Where sounds are made: in the background, or at once in tests.</param>
sealed class ClipStore(SoundLibrary library, ClipCache cache, Action<Action> run)
{
    const double LongPiece = 30;      // seconds

    readonly Dictionary<SoundName, Making> _effects = [];
    Making? _piece;

    /// <summary>The sound, or none while it is being made.</summary>
    public Clip? Find(SoundName name)
    {
        var making = Get(name);
        if (making.Clip == null && making.Begin())
            run(making.Finish);
        return making.Clip;
    }

    /// <summary>Makes sounds one after the other, in the background; of long pieces only the first.</summary>
    public void Prepare(IEnumerable<SoundName> names)
    {
        var waiting = new List<Making>();
        bool hasPiece = false;
        foreach (var name in names)
        {
            bool isPiece = library.Length(name.Name) > LongPiece;
            if (!isPiece || !hasPiece)
                waiting.Add(Get(name));
            hasPiece |= isPiece;
        }

        run(() =>
        {
            foreach (var making in waiting)
            {
                if (making.Begin())
                    making.Finish();
            }
        });
    }

    Making Get(SoundName name)
    {
        if (_piece?.Name == name)
            return _piece;
        if (_effects.TryGetValue(name, out var making))
            return making;
        making = new Making(name, library, cache);
        if (library.Length(name.Name) > LongPiece)
            return _piece = making;
        return _effects[name] = making;
    }

    sealed class Making(SoundName name, SoundLibrary library, ClipCache cache)
    {
        int _hasBegun;
        Clip? _clip;

        public SoundName Name => name;

        public Clip? Clip => Volatile.Read(ref _clip);

        /// <summary>True for the first who asks: that one finishes.</summary>
        public bool Begin() => Interlocked.Exchange(ref _hasBegun, 1) == 0;

        public void Finish()
        {
            try
            {
                Volatile.Write(ref _clip, cache.Read(name) ?? Make());
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
                Volatile.Write(ref _clip, new Clip([], false));
            }
        }

        Clip Make()
        {
            var clip = Clip.From(library.Render(name));
            cache.Write(name, clip);
            return clip;
        }
    }
}
