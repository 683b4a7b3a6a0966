using System.Linq;

namespace Engine.Synthesis;

/// <summary>
/// A piece of music as it is written: the parts of the band, chords, tunes and grooves, and the sections in
/// the order in which they are played. <see cref="Band"/> turns it into notes.
/// </summary>
sealed class Score
{
    static readonly Dictionary<string, SoundForm> SongForms = SoundForm.Table(
        "tempo swing seed=number", Mixdown.Forms);

    static readonly Dictionary<string, SoundForm> PartForms = SoundForm.Table(
        "gain pan spread room late loose strum gate note=number as=role play=word range=note:note");

    static readonly string[] Kinds = ["song", "part", "chords", "tune", "groove", "play"];

    readonly SoundText _file;

    public Score(SoundText file, IReadOnlyDictionary<string, SoundEntry> instruments)
    {
        _file = file;
        foreach (var entry in file.Entries)
            Read(entry);
        if (Song == SoundSettings.None)
            file.Mistake(1, "a score begins with: song tempo=..");
        foreach (var (name, part) in Parts)
        {
            if (!instruments.ContainsKey(part.Settings.Text("play", name)))
                file.Unknown(part.Line, "instrument", part.Settings.Text("play", name), instruments.Keys);
        }

        foreach (var play in Plays)
            Check(play);
        foreach (var play in Plays)
            Bars += Chords.GetValueOrDefault(play.Words.ElementAtOrDefault(1) ?? "")?.Length ?? 0;
    }

    public SoundSettings Song { get; private set; } = SoundSettings.None;

    public Dictionary<string, SoundItem> Parts { get; } = [];

    public Dictionary<string, Chord[][]> Chords { get; } = [];

    public Dictionary<string, SoundItem[]> Tunes { get; } = [];

    public Dictionary<string, SoundItem[]> Grooves { get; } = [];

    public List<SoundItem> Plays { get; } = [];

    public int Bars { get; }

    /// <summary>A beat in whole samples, so that layers can run side by side for ever.</summary>
    public int Beat => (int)Math.Round(60 * Acoustics.Rate / Song.Number("tempo", 120));

    public int Length => Bars * 4 * Beat;

    void Read(SoundEntry entry)
    {
        var head = entry.Head;
        string name = head.Words.ElementAtOrDefault(1) ?? "";
        switch (entry.Kind)
        {
            case "song":
                SoundForm.Check(_file, head, SongForms);
                Song = head.Settings;
                break;
            case "part":
                SoundForm.Check(_file, head, PartForms);
                if (!head.Settings.Has("as"))
                    _file.Mistake(head.Line, $"part {name} needs as=tune, chord, bass or hit");
                Parts[name] = head;
                break;
            case "chords":
                Chords[name] = Array.ConvertAll(entry.Items, bar => Array.ConvertAll(bar.Words, word => ReadChord(bar, word)));
                break;
            case "tune":
                Tunes[name] = entry.Items;
                foreach (var bar in entry.Items)
                    CheckTune(name, bar);
                break;
            case "groove":
                Grooves[name] = entry.Items;
                foreach (var line in entry.Items)
                    CheckGroove(line);
                break;
            case "play":
                Plays.Add(head);
                break;
            default:
                _file.Unknown(head.Line, "entry", entry.Kind, Kinds);
                break;
        }
    }

    Chord ReadChord(SoundItem bar, string word)
    {
        if (Chord.TryParse(word, out var chord))
            return chord;
        _file.Mistake(bar.Line, $"no chord \"{word}\"");
        return new Chord(word, 0, 0, [0, 4, 7]);
    }

    void CheckTune(string name, SoundItem bar)
    {
        double eighths = 0;
        int pickUps = Array.FindIndex(bar.Words, word => word.EndsWith(')')) + 1;
        for (int i = 0; i < bar.Words.Length; i++)
        {
            if (!TuneNote.IsWellFormed(bar.Words[i]))
                _file.Mistake(bar.Line, $"\"{bar.Words[i]}\" is no note; notes look like C5, F#4/3 and -/2");
            else if (i >= pickUps)
                eighths += new TuneNote(bar.Words[i]).Eighths;
        }

        if (Math.Abs(eighths - 8) > 1e-6)
            _file.Mistake(bar.Line, $"a bar of tune {name} has {eighths} eighths: {string.Join(' ', bar.Words)}");
    }

    void CheckGroove(SoundItem line)
    {
        if (line.Words.Length < 2)
            _file.Mistake(line.Line, "a groove needs a part and a pattern");
        foreach (string pattern in line.Words.Skip(1))
        {
            if (pattern.Length is not (8 or 16) || pattern.Any(step => !"xXo.-nN12345678R<>".Contains(step)))
                _file.Mistake(line.Line, $"\"{pattern}\" is no pattern of 8 or 16 steps out of x X o . - n N 1-8 R < >");
        }
    }

    void Check(SoundItem play)
    {
        string chords = play.Words.ElementAtOrDefault(1) ?? "", groove = play.Words.ElementAtOrDefault(2) ?? "";
        if (!Chords.TryGetValue(chords, out var bars))
            _file.Unknown(play.Line, "chords", chords, Chords.Keys);
        if (!Grooves.TryGetValue(groove, out var lines))
            _file.Unknown(play.Line, "groove", groove, Grooves.Keys);
        foreach (var line in lines ?? [])
        {
            if (!Parts.ContainsKey(line.Words[0]))
                _file.Unknown(line.Line, "part", line.Words[0], Parts.Keys);
        }

        foreach (var (part, call) in play.Settings.Values)
        {
            if (part == "dyn")
                continue;
            if (!Parts.ContainsKey(part))
                _file.Unknown(play.Line, "part", part, Parts.Keys);
            foreach (string tune in call.Split('+'))
            {
                string name = tune.Split(':')[0];
                if (!Tunes.TryGetValue(name, out var line))
                    _file.Unknown(play.Line, "tune", name, Tunes.Keys);
                else if (bars != null && line.Length != bars.Length)
                    _file.Mistake(play.Line, $"tune {name} has {line.Length} bars, its chords {bars.Length}");
            }
        }
    }
}

/// <summary>A word of a tune: "(G4" opens a pick-up, "C5/3" lasts three eighths, "-" is a rest.</summary>
readonly struct TuneNote
{
    public TuneNote(string word)
    {
        string[] parts = word.Trim('(', ')').Split('/');
        Name = parts[0];
        Eighths = parts.Length > 1 ? SoundSettings.ParseNumber(parts[1]) : 1;
    }

    public static bool IsWellFormed(string word)
    {
        string[] parts = word.Trim('(', ')').Split('/');
        var isNote = parts[0] == "-" || SoundForm.IsNote(parts[0]);
        return isNote && (parts.Length == 1 || (parts.Length == 2 && SoundForm.IsNumber(parts[1])));
    }

    public string Name { get; }

    public double Eighths { get; }

    public bool IsRest => Name == "-";
}
