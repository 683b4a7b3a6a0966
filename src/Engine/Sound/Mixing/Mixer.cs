namespace Engine.Mixing;

/// <summary>
/// Adds up all voices over the buses. <see cref="Fill"/> runs in the device's callback: it takes no lock and
/// allocates nothing.
/// </summary>
sealed class Mixer
{
    /// <summary>Samples of each side that are mixed at once; gains move in straight lines over them.</summary>
    public const int Block = 128;

    const int VoiceCount = 64;

    readonly int[] _parents;
    readonly OutputLimiter _limiter = new();
    readonly float[] _ready = new float[Block * 2];
    int _used = Block * 2;

    /// <param name="parents">The bus above each bus, -1 for the first. A bus stands behind its parent.</param>
    public Mixer(params int[] parents)
    {
        _parents = parents;
        Buses = new BusStrip[parents.Length];
        for (int i = 0; i < Buses.Length; i++)
            Buses[i] = new BusStrip();
        for (int i = 0; i < VoiceCount; i++)
            Voices[i] = new Voice();
    }

    public Voice[] Voices { get; } = new Voice[VoiceCount];

    public BusStrip[] Buses { get; }

    /// <summary>Writes left and right in turn. Audio thread.</summary>
    public void Fill(Span<float> stereo)
    {
        while (stereo.Length > 0)
        {
            if (_used == _ready.Length)
            {
                MixBlock();
                _used = 0;
            }

            int count = Math.Min(stereo.Length, _ready.Length - _used);
            _ready.AsSpan(_used, count).CopyTo(stereo);
            stereo = stereo[count..];
            _used += count;
        }
    }

    void MixBlock()
    {
        foreach (var bus in Buses)
            bus.Clear();
        foreach (var voice in Voices)
        {
            if (!voice.IsFree)
                voice.Mix(Buses[voice.Bus].Samples);
        }

        Array.Clear(_ready);
        for (int i = Buses.Length - 1; i >= 0; i--)
            Buses[i].AddTo(_parents[i] < 0 ? _ready : Buses[_parents[i]].Samples);
        _limiter.Process(_ready);
    }
}
