using Engine.Mixing;
using Engine.Synthesis;

namespace Engine;

/// <summary>The main thread's side of the mixer: its voices, its buses and the sounds that have been made.</summary>
sealed class SoundOutput : IDisposable
{
    const float Reach = 12;      // world units to the side at which a sound stops moving outwards
    const float Furthest = 0.4f;      // of the way to one speaker
    const float DuckedShare = 0.6f;      // of a sound, after which music comes back

    readonly Bus[] _buses;
    Task<AudioDevice?>? _device;

    public SoundOutput(Bus[] buses, SoundLibrary library, string? cacheFolder, Action<Action> run)
    {
        _buses = buses;
        Library = library;
        Clips = new ClipStore(library, new ClipCache(library, cacheFolder), run);
        var parents = new int[buses.Length];
        for (int i = 0; i < parents.Length; i++)
            parents[i] = buses[i].Parent?.Index ?? -1;
        Mixer = new Mixer(parents);
    }

    public Mixer Mixer { get; }

    public ClipStore Clips { get; }

    /// <summary>A random generator for sounds alone, so that they never change how a seeded game runs.</summary>
    public Noise Chance = new(Environment.TickCount);

    SoundLibrary Library { get; }

    /// <summary>The sound device; none when the computer has none, or nobody has asked for it. Waits while it is being opened.</summary>
    AudioDevice? Device => _device?.Result;

    public void OpenDevice(Action ifNone) => _device = Task.Run(() =>
    {
        var device = AudioDevice.Open(Mixer);
        if (device == null)
            MainThread.Post(ifNone);
        return device;
    });

    public void Suspend() => Device?.Suspend();

    public void Resume() => Device?.Resume();

    public void Dispose() => Device?.Dispose();

    public void Update(List<EventPlayback> playing)
    {
        foreach (var bus in _buses)
        {
            float duck = 0, cutoff = BusStrip.Open;
            foreach (var playback in playing)
            {
                if (playback.State is PlaybackState.Stopped or PlaybackState.Stopping)
                    continue;
                foreach (var mix in playback.Event.Mix)
                {
                    if (mix.Bus != bus)
                        continue;
                    duck = Math.Min(duck, mix.Volume);
                    cutoff = mix.Lowpass > 0 ? Math.Min(cutoff, mix.Lowpass) : cutoff;
                }

                if (bus.IsMusic && playback.Position < playback.Event.Seconds * DuckedShare)
                    duck = Math.Min(duck, -playback.Event.Duck);
            }

            var strip = Mixer.Buses[bus.Index];
            strip.Volume = bus.IsMuted ? 0 : bus.Volume;
            strip.Duck = (float)Acoustics.Gain(duck);
            strip.Cutoff = cutoff;
        }
    }

    public int Count(EventDescription description)
    {
        int count = 0;
        foreach (var voice in Mixer.Voices)
        {
            if (voice.Event == description && !voice.IsFree)
                count++;
        }

        return count;
    }

    /// <summary>Finds a voice to fill and start. When all are taken, a less important one ends, and the next frame finds it free.</summary>
    public Voice? FreeVoice(int priority)
    {
        Voice? least = null;
        foreach (var voice in Mixer.Voices)
        {
            if (voice.IsFree)
                return voice;
            if (voice.Event is { } taken && taken.Priority < (least?.Event!.Priority ?? priority))
                least = voice;
        }

        least?.FadeOut(0);
        return null;
    }

    /// <summary>The sample at which a bar of a piece begins, one beat early so that its pick-up is heard.</summary>
    public int SampleOf(string score, int bar)
    {
        int beat = Library.Beat(score), length = (int)Math.Round(Library.Length(score) * Acoustics.Rate);
        return length == 0 ? 0 : ((bar * 4 - 1) * beat + length) % length;
    }

    /// <summary>
    /// How far to the left (-1) or right (1) a place is heard. A place that was worked out wrongly is in the middle, for the mixer would
    /// never recover from it.
    /// </summary>
    public static float SideOf(Vector3 place)
    {
        float side = (place.X - SoundSystem.ListenerPosition.X) / Reach;
        return float.IsNaN(side) ? 0 : Math.Clamp(side, -1, 1) * Furthest;
    }
}
