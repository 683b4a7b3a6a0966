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
    const double QuietTail = 0.0004;      // -68 dB

    static readonly Dictionary<string, SoundForm> InstrumentForms = SoundForm.Table("ref=note");
    static readonly Dictionary<string, SoundForm> EffectForms = SoundForm.Table("room loop duck=number", Mixdown.Forms);
    static readonly Dictionary<string, SoundForm> NoteForms = SoundForm.Table("pan=number");

    readonly Dictionary<string, SoundEntry> _instruments = [];
    readonly Dictionary<string, SoundEntry> _effects = [];
    readonly Dictionary<string, Score> _scores = [];
    readonly ConcurrentDictionary<string, double> _evenGains = [];

    /// <exception cref="SoundFormatException">The files have mistakes.</exception>
    public SoundLibrary(string folder)
        : this(Directory.EnumerateFiles(folder, "*.txt").Order(StringComparer.Ordinal)
            .Select(file => (file, File.ReadAllText(file))))
    {
    }

    /// <summary>A file named instruments or effects holds those; every other file is a score with its name.</summary>
    /// <exception cref="SoundFormatException">The files have mistakes.</exception>
    public SoundLibrary(IEnumerable<(string File, string Text)> files)
    {
        var mistakes = new List<string>();
        var texts = files.ToDictionary(file => Path.GetFileNameWithoutExtension(file.File), file => new SoundText(file.File, file.Text, mistakes));
        if (texts.Remove("instruments", out var instruments))
            ReadInstruments(instruments);
        if (texts.Remove("effects", out var effects))
            ReadEffects(effects);
        foreach (var (name, text) in texts)
            _scores[name] = new Score(text, _instruments);
        if (mistakes.Count > 0)
            throw new SoundFormatException(mistakes);
    }

    public IReadOnlyCollection<string> Effects => _effects.Keys;

    public IReadOnlyCollection<string> Scores => _scores.Keys;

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
            return (double)score.Length / Signal.Rate;
        var effect = _effects[name];
        if (effect.Head.Settings.Has("loop"))
            return effect.Head.Settings.Number("loop");
        return effect.Items.Max(item =>
        {
            var note = new EffectNote(item);
            return note.At + Synthesizer.Length(_instruments[note.Instrument], note.Midi, note.Seconds, item.Settings);
        });
    }

    public StereoWave Render(SoundName sound) =>
        _scores.TryGetValue(sound.Name, out var score) ? Play(score) : Play(_effects[sound.Name], sound.Key, sound.Take);

    /// <summary>Notes are made on several cores and laid down in order, so the result is always the same.</summary>
    StereoWave Play(Score score)
    {
        var mix = new Mixdown(score.Length, true);
        var waves = Band.Play(score).Select((note, seed) => (note, seed)).AsParallel().AsOrdered().Select(played =>
        {
            var (note, seed) = played;
            var instrument = _instruments[score.Parts[note.Part].Settings.Text("play", note.Part)];
            return (note, Synthesizer.Note(instrument, note.Midi, note.Seconds, note.Velocity, SoundSettings.None, seed));
        });
        foreach (var (note, wave) in waves)
        {
            var part = score.Parts[note.Part].Settings;
            double pan = part.Number("pan") + part.Number("spread") * (note.Midi - 69) / 24;      // low notes left, high notes right
            double gain = Signal.Gain(part.Number("gain")) * EvenGain(part.Text("play", note.Part));
            mix.Add(wave, note.At, gain, Math.Clamp(pan, -0.7, 0.7), part.Number("room", 0.2));
        }

        return mix.Finish(score.Song);
    }

    StereoWave Play(SoundEntry effect, int key, int take)
    {
        var settings = effect.Head.Settings;
        var waves = new (int At, float[] Wave)[effect.Items.Length];
        for (int i = 0; i < waves.Length; i++)
        {
            var note = new EffectNote(effect.Items[i]);
            double midi = note.IsPitched ? note.Midi + key : note.Midi;
            int seed = i * 31 + take * 1009 + 5;
            waves[i] = ((int)(note.At * Signal.Rate),
                Synthesizer.Note(_instruments[note.Instrument], midi, note.Seconds, note.Velocity, effect.Items[i].Settings, seed));
        }

        bool loops = settings.Has("loop");
        double tail = settings.Number("room", 0.1) > 0 ? settings.Number("hall", 0.5) * 0.7 : 0;
        int length = loops
            ? (int)(settings.Number("loop") * Signal.Rate)
            : waves.Max(wave => wave.At + wave.Wave.Length) + (int)(tail * Signal.Rate);
        var mix = new Mixdown(length, loops);
        for (int i = 0; i < waves.Length; i++)
        {
            var item = effect.Items[i];
            mix.Add(waves[i].Wave, waves[i].At, EvenGain(item.Words[1]), item.Settings.Number("pan"), settings.Number("room", 0.1));
        }

        var whole = mix.Finish(settings);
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
        return Signal.Gain(-20 - LoudnessMeter.Loudest(wave, wave));
    });

    /// <summary>Cuts the silence behind an effect and lets its end fade in 10 ms.</summary>
    static StereoWave Trim(StereoWave wave)
    {
        int end = wave.Left.Length;
        while (end > 1000 && Math.Abs(wave.Left[end - 1]) + Math.Abs(wave.Right[end - 1]) < QuietTail)
            end--;
        float[] left = wave.Left[..end], right = wave.Right[..end];
        const int fade = Signal.Rate / 100;
        for (int i = 1; i <= fade; i++)
        {
            left[^i] *= (i - 1f) / fade;
            right[^i] *= (i - 1f) / fade;
        }

        return new StereoWave(left, right, false);
    }

    void ReadInstruments(SoundText file)
    {
        foreach (var entry in file.Entries)
        {
            SoundForm.Check(file, entry.Head, InstrumentForms);
            foreach (var layer in entry.Items)
            {
                string model = layer.Words.ElementAtOrDefault(0) ?? "";
                if (Synthesizer.Models.TryGetValue(model, out var forms))
                    SoundForm.Check(file, layer, forms);
                else
                    file.Unknown(layer.Line, "sound model", model, Synthesizer.Models.Keys);
            }

            if (!_instruments.TryAdd(entry.Kind, entry))
                file.Mistake(entry.Head.Line, $"a second instrument \"{entry.Kind}\"");
        }
    }

    void ReadEffects(SoundText file)
    {
        foreach (var entry in file.Entries)
        {
            SoundForm.Check(file, entry.Head, EffectForms);
            if (entry.Items.Length == 0)
                file.Mistake(entry.Head.Line, $"\"{entry.Kind}\" has no notes");
            foreach (var item in entry.Items)
                CheckNote(file, item);
            if (!_effects.TryAdd(entry.Kind, entry))
                file.Mistake(entry.Head.Line, $"a second effect \"{entry.Kind}\"");
        }
    }

    void CheckNote(SoundText file, SoundItem item)
    {
        if (!EffectNote.IsWellFormed(item))
        {
            file.Mistake(item.Line, $"\"{string.Join(' ', item.Words)}\" should be: seconds instrument note length velocity");
            return;
        }

        if (!_instruments.TryGetValue(item.Words[1], out var instrument))
        {
            file.Unknown(item.Line, "instrument", item.Words[1], _instruments.Keys);
            return;
        }

        var forms = new Dictionary<string, SoundForm>(NoteForms);
        foreach (var layer in instrument.Items)
        {
            foreach (var (key, form) in Synthesizer.Models.GetValueOrDefault(layer.Words[0], []))
                forms[key] = form;
        }

        SoundForm.Check(file, item, forms);
    }
}

/// <summary>One way to play a sound: moved by semitones, or another take of steps and plates that never sound twice the same.</summary>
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
        item.Words.Length == 5
        && System.Text.RegularExpressions.Regex.IsMatch(string.Join(' ', item.Words), @"^[\d.]+ \S+ (-|[A-G][#b]?\d) [\d.]+ [\d.]+$");
}
