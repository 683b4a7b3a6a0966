using System.Linq;

namespace Engine.Synthesis;

/// <summary>A note as a player of the band plays it.</summary>
readonly record struct BandNote(string Part, int At, double Seconds, double Midi, double Velocity);

/// <summary>
/// Plays a score as people would: every note a few milliseconds off, long syncopated and high notes a little
/// louder, strings struck one after the other. The seed stands in the score, so it is the same each time.
/// </summary>
sealed class Band
{
    readonly Score _score;
    readonly Chord[][] _bars;
    readonly double _swing;
    readonly Dictionary<string, int[]> _voicings = [];
    readonly Dictionary<string, int> _bassNotes = [];
    readonly List<BandNote> _notes = [];
    Noise _noise;

    Band(Score score)
    {
        _score = score;
        _bars = [.. score.Plays.SelectMany(play => score.Chords[play.Words[1]])];
        _swing = score.Song.Number("swing", 0.5);
        _noise = new Noise((int)score.Song.Number("seed", 1));
    }

    /// <summary>All notes in the order in which they begin.</summary>
    public static List<BandNote> Play(Score score)
    {
        var band = new Band(score);
        int first = 0;
        foreach (var play in score.Plays)
        {
            int bars = score.Chords[play.Words[1]].Length;
            double strength = play.Settings.Number("dyn", 1);
            foreach (var (name, part) in score.Parts)
            {
                if (play.Settings.Has(name))
                    band.PlayTunes(name, part.Settings, play.Settings.Text(name), first, strength);
                var groove = score.Grooves[play.Words[2]].FirstOrDefault(line => line.Words[0] == name);
                if (groove != null)
                    band.PlayGroove(name, part.Settings, groove.Words, first, bars, strength);
            }

            first += bars;
        }

        band._notes.Sort((a, b) => a.At.CompareTo(b.At));
        return band._notes;
    }

    /// <summary>Plays tunes. A call is name[:semitones[:strength]], several are joined by +.</summary>
    void PlayTunes(string part, SoundSettings settings, string calls, int first, double strength)
    {
        foreach (string call in calls.Split('+'))
        {
            string[] words = call.Split(':');
            int shift = words.Length > 1 ? int.Parse(words[1]) : 0;
            double own = strength * (words.Length > 2 ? SoundSettings.ParseNumber(words[2]) : 1);
            TuneNote[][] bars = Array.ConvertAll(_score.Tunes[words[0]], bar => Array.ConvertAll(bar.Words, word => new TuneNote(word)));
            var pitches = bars.SelectMany(bar => bar).Where(note => !note.IsRest).Select(note => Pitch.Midi(note.Name));
            double middle = pitches.DefaultIfEmpty(69).Average();
            for (int bar = 0; bar < bars.Length; bar++)
            {
                double pickUp = bars[bar].Sum(note => note.Eighths) - 8, beat = (first + bar) * 4 - pickUp / 2;
                foreach (var note in bars[bar])
                {
                    double beats = note.Eighths / 2;
                    if (!note.IsRest)
                    {
                        int midi = Pitch.Midi(note.Name);
                        double place = beat % 1 == 0 ? 0.03 : beats > 0.5 ? 0.06 : -0.04;      // long syncopated notes speak up
                        double velocity = own * (0.7 + place + Math.Clamp((midi - middle) * 0.012, -0.08, 0.1));
                        Add(part, settings, beat, beats, midi + shift, velocity);
                    }

                    beat += beats;
                }
            }
        }
    }

    /// <summary>Plays patterns, one word a bar: docs/sound.md lists the steps.</summary>
    void PlayGroove(string part, SoundSettings settings, string[] line, int first, int bars, double strength)
    {
        string role = settings.Text("as");
        for (int bar = 0; bar < bars; bar++)
        {
            string steps = line[1 + bar % (line.Length - 1)];
            for (int i = 0; i < steps.Length; i++)
            {
                char step = steps[i];
                if (step is '.' or '-')
                    continue;
                int end = i + 1;
                while (end < steps.Length && steps[end] == '.')
                    end++;
                double unit = 4.0 / steps.Length, beat = (first + bar) * 4 + i * unit, beats = (end - i) * unit;
                double accent = step switch { 'X' => 0.88, 'o' => 0.42, _ => 0.66 } + (i * unit % 2 == 0 ? 0.03 : 0);
                double velocity = strength * accent;
                if (role == "hit")
                    Add(part, settings, beat, beats, settings.Number("note", 60), velocity);
                else if (role == "bass")
                    Add(part, settings, beat, beats, BassNote(part, settings, step, beat), velocity + 0.06);
                else
                    PlayChord(part, settings, step, beat, beats, velocity, offBeat: i * unit % 1 != 0);
            }
        }
    }

    void PlayChord(string part, SoundSettings settings, char step, double beat, double beats, double velocity, bool offBeat)
    {
        var (low, high) = Range(settings);
        int[] voicing = ChordAt(step == 'n' ? NextBar(beat) : beat).Voice(_voicings.GetValueOrDefault(part), low, high);
        if (voicing.Length == 0)
            return;
        _voicings[part] = voicing;
        if (char.IsDigit(step))
        {
            Add(part, settings, beat, beats, voicing[(step - '1') % voicing.Length], velocity);
            return;
        }

        for (int k = 0; k < voicing.Length; k++)      // off the beat the hand comes back up
        {
            int note = voicing[offBeat ? voicing.Length - 1 - k : k];
            Add(part, settings, beat, beats, note, velocity * (1 - 0.04 * k), k * settings.Number("strum", 9));
        }
    }

    int BassNote(string part, SoundSettings settings, char step, double beat)
    {
        var chord = ChordAt(step == 'N' ? NextBar(beat) : beat);
        if (step is '5' or '3' or '7' && beat % 4 != 0 && ChordAt(beat - 0.5) != chord)
            step = 'R';      // a new chord starts on its root
        var nextHalf = ChordAt((Math.Floor(beat / 2) + 1) * 2);
        int tone = step switch
        {
            '3' => chord.Root + (chord.Has(3) ? 3 : 4),
            '5' => chord.Root + (chord.Has(6) ? 6 : chord.Has(8) ? 8 : 7),
            '7' => chord.Root + (chord.Has(10) ? 10 : 9),
            '<' => nextHalf.Bass + 11,
            '>' => nextHalf.Bass + 1,
            _ => chord.Bass,
        };

        var (low, high) = Range(settings);
        double middle = (low + high) / 2.0, near = _bassNotes.GetValueOrDefault(part, (int)middle);
        int note = Enumerable.Range(low, high - low + 1).Where(midi => midi % 12 == tone % 12)
            .MinBy(midi => Math.Abs(midi - near) + 0.4 * Math.Abs(midi - middle));
        if (step == '8' && note + 12 <= high + 5)
            note += 12;
        _bassNotes[part] = note;
        return note;
    }

    void Add(string part, SoundSettings settings, double beat, double beats, double midi, double velocity, double delay = 0)
    {
        int start = Time(beat), end = Time(beat + beats);
        double loose = Math.Clamp(_noise.Bell(), -2, 2) * settings.Number("loose", 4);
        int at = start + (int)((settings.Number("late") + delay + loose) * Acoustics.Rate / 1000);
        velocity = Math.Clamp(velocity * (1 + 0.06 * _noise.Bell()), 0.08, 1);
        double seconds = (end - start) * settings.Number("gate", 0.96) / Acoustics.Rate;
        _notes.Add(new BandNote(part, (at % _score.Length + _score.Length) % _score.Length, seconds, midi, velocity));
    }

    /// <summary>Turns beats into samples, with the second eighth of each beat swung.</summary>
    int Time(double beat)
    {
        double whole = Math.Floor(beat), rest = beat - whole;
        double swung = rest < 0.5 ? rest * 2 * _swing : _swing + (rest - 0.5) * 2 * (1 - _swing);
        return (int)((whole + swung) * _score.Beat);
    }

    Chord ChordAt(double beat)
    {
        Chord[] bar = _bars[(int)(beat / 4) % _bars.Length];
        return bar[(int)(beat % 4 / 4 * bar.Length)];
    }

    static double NextBar(double beat) => (Math.Floor(beat / 4) + 1) * 4;

    static (int Low, int High) Range(SoundSettings settings)
    {
        string[] ends = settings.Text("range", "C3:C5").Split(':');
        return (Pitch.Midi(ends[0]), Pitch.Midi(ends[1]));
    }
}
