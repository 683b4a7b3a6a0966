using System.Collections.Concurrent;
using System.IO;
using System.Linq;

namespace Engine.Synthesis;

/// <summary>
/// The instruments, effects and scores of a folder. Reading them finds every mistake; the sounds themselves are
/// made when <see cref="Render(SoundName)"/> is asked for them, on any thread.
/// </summary>
sealed class SoundLibrary
{
    const int QuietTail = 13;      // -68 dB

    static readonly Dictionary<string, SoundForm> InstrumentForms = SoundForm.Table("ref=note");
    static readonly Dictionary<string, SoundForm> EffectForms = SoundForm.Table("room loop duck=number", Mixdown.Forms);
    static readonly Dictionary<string, SoundForm> NoteForms = SoundForm.Table("pan=number");

    readonly Dictionary<string, SoundEntry> _instruments = [];
    readonly Dictionary<string, SoundEntry> _effects = [];
    readonly Dictionary<string, Score> _scores = [];
    readonly ConcurrentDictionary<string, double> _evenGains = [];

    readonly Dictionary<string, SoundText> _texts;
    readonly List<ContentProblem> _problems = [];

    /// <summary>Reads the sounds of all content.</summary>
    public SoundLibrary()
        : this(DataFolders.ContentFiles("sounds", ".txt").Values.Order(StringComparer.Ordinal)
            .Select(file => (ContentProblem.RelativeName(file), File.ReadAllText(file))))
    {
    }

    /// <summary>Reads files. One named instruments or effects holds those; every other file is a score with its name.</summary>
    public SoundLibrary(IEnumerable<(string File, string Text)> files)
    {
        _texts = files.ToDictionary(
            file => Path.GetFileNameWithoutExtension(file.File), file => new SoundText(file.File, file.Text, _problems));
        if (_texts.TryGetValue("instruments", out var instruments))
            ReadInstruments(instruments);
        if (_texts.TryGetValue("effects", out var effects))
            ReadEffects(effects);
        foreach (var (name, text) in _texts)
        {
            if (name is "instruments" or "effects")
                continue;
            var score = new Score(text, _instruments);
            if (text.MistakeCount == 0)
                _scores[name] = score;
        }
    }

    /// <summary>What is wrong in the files. Whatever could not be read is left out.</summary>
    public IReadOnlyList<ContentProblem> Problems => _problems;

    public IReadOnlyCollection<string> Effects => _effects.Keys;

    public IReadOnlyCollection<string> Scores => _scores.Keys;

    public IEnumerable<string> Names => Effects.Concat(Scores);

    /// <summary>The name of the file in which a sound is written.</summary>
    public string FileOf(string name) => _scores.ContainsKey(name) ? name : "effects";

    public string TextOf(string file) => _texts[file].Whole;

    public bool Has(string name) => _effects.ContainsKey(name) || _scores.ContainsKey(name);

    public bool Loops(string name) => !_effects.TryGetValue(name, out var effect) || effect.Head.Settings.Has("loop");

    /// <summary>Decibels by which music steps back while the sound plays.</summary>
    public double Duck(string name) => _effects.TryGetValue(name, out var effect) ? effect.Head.Settings.Number("duck") : 0;

    /// <summary>Samples from one beat of a score to the next; 0 for an effect.</summary>
    public int Beat(string name) => _scores.TryGetValue(name, out var score) ? score.Beat : 0;

    /// <summary>
    /// Seconds until the last note of a sound has died away, known without making the sound. Its room may be
    /// heard a little longer.
    /// </summary>
    public double Length(string name)
    {
        if (_scores.TryGetValue(name, out var score))
            return (double)score.Length / Acoustics.Rate;
        var effect = _effects[name];
        if (effect.Head.Settings.Has("loop"))
            return effect.Head.Settings.Number("loop");
        return effect.Items.Max(item =>
        {
            var note = new EffectNote(item);
            return note.At + Synthesizer.Length(_instruments[note.Instrument], note.Midi, note.Seconds, item.Settings);
        });
    }

    public Clip Render(SoundName sound) =>
        _scores.TryGetValue(sound.Name, out var score) ? Play(score) : Play(_effects[sound.Name], sound.Key, sound.Take);

    /// <summary>
    /// Plays a score. Notes are made on a quarter of the cores, for the pictures of the first scene are made at the same time and are
    /// waited for. They are laid down in order, so the result is always the same, and some at a time, for they are large.
    /// </summary>
    Clip Play(Score score)
    {
        const int atOnce = 16;
        var notes = Band.Play(score);
        double longest = notes.Max(note => Synthesizer.Length(InstrumentOf(note), note.Midi, note.Seconds, SoundSettings.None));
        var mix = new Mixdown(score.Song, score.Length, true, (int)Math.Ceiling(longest * Acoustics.Rate));
        foreach (var some in notes.Select((note, seed) => (note, seed)).Chunk(atOnce))
        {
            var cores = Math.Max(1, Environment.ProcessorCount / 4);
            var waves = some.AsParallel().AsOrdered().WithDegreeOfParallelism(cores)
                .Select(played => Render(played.note, played.seed)).ToArray();
            for (int i = 0; i < waves.Length; i++)
            {
                var note = some[i].note;
                var part = score.Parts[note.Part].Settings;
                double pan = part.Number("pan") + part.Number("spread") * (note.Midi - 69) / 24;      // low notes left, high notes right
                double gain = Acoustics.Gain(part.Number("gain")) * EvenGain(part.Text("play", note.Part));
                mix.Add(waves[i], note.At, gain, Math.Clamp(pan, -0.7, 0.7), part.Number("room", 0.2));
            }
        }

        return mix.Finish();

        float[] Render(BandNote note, int seed) =>
            Synthesizer.Note(InstrumentOf(note), note.Midi, note.Seconds, note.Velocity, SoundSettings.None, seed);

        SoundEntry InstrumentOf(BandNote note) => _instruments[score.Parts[note.Part].Settings.Text("play", note.Part)];
    }

    Clip Play(SoundEntry effect, int key, int take)
    {
        var settings = effect.Head.Settings;
        var waves = new (int At, float[] Wave, SoundItem Item)[effect.Items.Length];
        for (int i = 0; i < waves.Length; i++)
        {
            var note = new EffectNote(effect.Items[i]);
            double midi = note.IsPitched ? note.Midi + key : note.Midi;
            int seed = i * 31 + take * 1009 + 5;
            var item = effect.Items[i];
            var wave = Synthesizer.Note(_instruments[note.Instrument], midi, note.Seconds, note.Velocity, item.Settings, seed);
            waves[i] = new((int)(note.At * Acoustics.Rate), wave, item);
        }

        bool loops = settings.Has("loop");
        double tail = settings.Number("room", 0.1) > 0 ? settings.Number("hall", 0.5) * 0.7 : 0;
        int length = loops
            ? (int)(settings.Number("loop") * Acoustics.Rate)
            : waves.Max(wave => wave.At + wave.Wave.Length) + (int)(tail * Acoustics.Rate);
        var mix = new Mixdown(settings, length, loops, waves.Max(wave => wave.Wave.Length));
        foreach (var (at, wave, item) in waves.OrderBy(wave => wave.At))
            mix.Add(wave, at, EvenGain(item.Words[1]), item.Settings.Number("pan"), settings.Number("room", 0.1));

        var whole = mix.Finish();
        return loops ? whole : Trim(whole);
    }

    /// <summary>
    /// Makes all instruments equally loud: one middling note (ref, C5 unless told) has -20 LUFS. So a gain of -6 dB
    /// means the same for each.
    /// </summary>
    double EvenGain(string instrument) => _evenGains.GetOrAdd(instrument, name =>
    {
        var entry = _instruments[name];
        float[] wave = Synthesizer.Note(entry, Pitch.Midi(entry.Head.Settings.Text("ref", "C5")), 0.5, 0.7, SoundSettings.None, 1);
        return Acoustics.Gain(-20 - LoudnessMeter.Of(new StereoWave(wave, wave, false)).Loudest);
    });

    /// <summary>Cuts the silence behind an effect and lets its end fade in 10 ms.</summary>
    static Clip Trim(Clip clip)
    {
        int end = clip.Samples.Length;
        while (end > 2000 && Math.Abs(clip.Samples[end - 2]) + Math.Abs(clip.Samples[end - 1]) < QuietTail)
            end -= 2;
        short[] samples = clip.Samples[..end];
        const int fade = Acoustics.Rate / 100;
        for (int i = 1; i <= 2 * fade; i++)
            samples[^i] = (short)(samples[^i] * ((i - 1) / 2) / fade);
        return clip with { Samples = samples };
    }

    void ReadInstruments(SoundText file)
    {
        foreach (var entry in file.Entries)
        {
            SoundForm.Check(file, entry.Head, InstrumentForms);
            var layers = entry.Items.Where(layer => CheckLayer(file, layer)).ToArray();
            if (!_instruments.TryAdd(entry.Kind, entry with { Items = layers }))
                file.Mistake(entry.Head.Line, $"a second instrument \"{entry.Kind}\"");
        }
    }

    static bool CheckLayer(SoundText file, SoundItem layer)
    {
        string model = layer.Words.ElementAtOrDefault(0) ?? "";
        if (!Synthesizer.Models.TryGetValue(model, out var forms))
        {
            file.Unknown(layer.Line, "sound model", model, Synthesizer.Models.Keys);
            return false;
        }

        SoundForm.Check(file, layer, forms);
        return true;
    }

    void ReadEffects(SoundText file)
    {
        foreach (var entry in file.Entries)
        {
            SoundForm.Check(file, entry.Head, EffectForms);
            var notes = entry.Items.Where(item => CheckNote(file, item)).ToArray();
            if (entry.Items.Length == 0)
                file.Mistake(entry.Head.Line, $"\"{entry.Kind}\" has no notes");
            else if (notes.Length > 0 && !_effects.TryAdd(entry.Kind, entry with { Items = notes }))
                file.Mistake(entry.Head.Line, $"a second effect \"{entry.Kind}\"");
        }
    }

    bool CheckNote(SoundText file, SoundItem item)
    {
        if (!EffectNote.IsWellFormed(item))
        {
            file.Mistake(item.Line, $"\"{string.Join(' ', item.Words)}\" should be: seconds instrument note length velocity");
            return false;
        }

        if (!_instruments.TryGetValue(item.Words[1], out var instrument))
        {
            file.Unknown(item.Line, "instrument", item.Words[1], _instruments.Keys);
            return false;
        }

        var forms = new Dictionary<string, SoundForm>(NoteForms);
        foreach (var layer in instrument.Items)
        {
            foreach (var (key, form) in Synthesizer.Models[layer.Words[0]])
                forms[key] = form;
        }

        SoundForm.Check(file, item, forms);
        return true;
    }
}

/// <summary>A way to play a sound: moved by semitones, or another take of steps and plates that never sound twice the same.</summary>
readonly record struct SoundName(string Name, int Key = 0, int Take = 0);

/// <summary>An item of an effect: seconds, instrument, note or -, length, velocity.</summary>
readonly struct EffectNote(SoundItem item)
{
    public double At { get; } = SoundSettings.ParseNumber(item.Words[0]);

    public string Instrument { get; } = item.Words[1];

    public bool IsPitched { get; } = item.Words[2] != "-";

    public double Midi { get; } = item.Words[2] == "-" ? 60 : Pitch.Midi(item.Words[2]);

    public double Seconds { get; } = SoundSettings.ParseNumber(item.Words[3]);

    public double Velocity { get; } = SoundSettings.ParseNumber(item.Words[4]);

    public static bool IsWellFormed(SoundItem item) =>
        item.Words is [var at, _, var note, var seconds, var velocity]
        && (note == "-" || SoundForm.IsNote(note))
        && SoundForm.IsNumber(at) && SoundForm.IsNumber(seconds) && SoundForm.IsNumber(velocity);
}
