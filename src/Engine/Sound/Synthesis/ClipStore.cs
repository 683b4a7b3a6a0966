using System.Linq;
using System.Threading;

namespace Engine.Synthesis;

/// <summary>
/// The sounds that have been made. Asking for one that is not there has it read or made in the background, so the answer
/// comes some milliseconds later. Effects go when others have been asked for since; of long pieces only the last one is kept.
/// </summary>
/// <param name="run">Where sounds are made: in the background, or at once in tests.</param>
/// <param name="mostKept">Bytes of effects: several times what a level needs.</param>
sealed class ClipStore(SoundLibrary library, ClipCache cache, Action<Action> run, int mostKept = 16 << 20)
{
    const double LongPiece = 30;      // seconds

    readonly Dictionary<SoundName, Making> _effects = [];
    Making? _piece, _begunPiece;
    int _asked;

    /// <summary>The sound, or none while it is being made.</summary>
    public Clip? Find(SoundName name)
    {
        var making = Get(name);
        making.LastAsked = ++_asked;
        if (making.Clip == null && !MustWait(making) && making.Begin())
        {
            if (making == _piece)
                _begunPiece = making;
            MakeRoom();
            run(making.Finish);
        }
        return making.Clip;
    }

    /// <summary>Whether a long piece has to wait: they are made one at a time, and not while pictures need every core.</summary>
    bool MustWait(Making making) =>
        making == _piece && (_begunPiece is { Clip: null } || SpriteLibrary.IsBusy && !cache.Has(making.Name));

    void MakeRoom()
    {
        long kept = 0;
        foreach (var making in _effects.Values.Where(making => making.Clip != null).OrderByDescending(making => making.LastAsked))
        {
            kept += making.Clip?.Samples.Length * sizeof(short) ?? 0;
            if (kept > mostKept)
                making.Forget();
        }
    }

    /// <summary>
    /// Makes sounds one after the other, in the background, so that they need only be read. Long pieces wait until they are played.
    /// </summary>
    public void Prepare(IEnumerable<SoundName> names)
    {
        var waiting = names.Where(name => library.Length(name.Name) <= LongPiece).Select(Get).ToArray();
        run(() => PrepareAsync(waiting).Forget());
    }

    async Task PrepareAsync(Making[] waiting)
    {
        foreach (var making in waiting)
        {
            if (cache.Has(making.Name) || !making.Begin())
                continue;
            making.Finish();
            await making.Keeping;
            if (!making.Forget())
                return;   // there is no room on the disk, and all sounds together would fill the memory
        }
    }

    Making Get(SoundName name)
    {
        if (_piece?.Name == name)
            return _piece;
        if (_effects.TryGetValue(name, out var making))
            return making;
        making = new Making(name, library, cache);
        if (library.Length(name.Name) > LongPiece)
            _piece = making;
        else
            _effects[name] = making;
        return making;
    }

    sealed class Making(SoundName name, SoundLibrary library, ClipCache cache)
    {
        int _hasBegun;
        Clip? _clip;

        public SoundName Name => name;

        public int LastAsked { get; set; }

        public Clip? Clip => Volatile.Read(ref _clip);

        /// <summary>Ends when the disk has taken the sound, or refused it.</summary>
        public Task Keeping { get; private set; } = Task.CompletedTask;

        /// <summary>True only for the first caller, who then has to call <see cref="Finish"/>.</summary>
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

        /// <summary>Frees the memory of the sound. False when the cache does not have it, so that it would have to be made again.</summary>
        public bool Forget()
        {
            if (!cache.Has(name))
                return false;
            Volatile.Write(ref _clip, null);
            Volatile.Write(ref _hasBegun, 0);
            return true;
        }

        Clip Make()
        {
            var clip = library.Render(name);
            Keeping = cache.Write(name, clip);
            if (library.Length(name.Name) > LongPiece)
                GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);      // of the notes, and of the piece before
            return clip;
        }
    }
}
