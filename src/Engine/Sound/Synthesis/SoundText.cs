namespace Engine.Synthesis;

/// <summary>Plain words and key=value settings that stand between two bars.</summary>
sealed record SoundItem(string[] Words, SoundSettings Settings, int Line);

/// <summary>
/// One entry of a sound file: <c>words key=value : item | item | item</c>. A line that begins with a space
/// goes on with the entry above it; // begins a comment.
/// </summary>
sealed record SoundEntry(SoundItem Head, SoundItem[] Items)
{
    public string Kind => Head.Words[0];
}

/// <summary>Takes a sound file apart and collects what is wrong in it.</summary>
sealed class SoundText
{
    readonly string _file;
    readonly List<ContentProblem> _problems;

    public SoundText(string file, string text, List<ContentProblem> problems)
    {
        _file = file;
        _problems = problems;
        Whole = text;
        string[] lines = text.Split('\n');
        for (int first = 0; first < lines.Length;)
        {
            int next = first + 1;
            while (next < lines.Length && lines[next].StartsWith(' '))
                next++;
            Read(lines, first, next);
            first = next;
        }
    }

    public string Whole { get; }

    public List<SoundEntry> Entries { get; } = [];

    public int MistakeCount { get; private set; }

    public void Mistake(int line, string text)
    {
        MistakeCount++;
        _problems.Add(new ContentProblem(_file, line, text));
    }

    public void Unknown(int line, string what, string name, IEnumerable<string> known) =>
        Mistake(line, $"no {what} \"{name}\"{Nearest.Hint(name, known)}");

    void Read(string[] lines, int first, int next)
    {
        var items = new List<SoundItem>();
        var words = new List<string>();
        var settings = new SoundSettings();
        int line = first + 1;

        for (int i = first; i < next; i++)
        {
            int comment = lines[i].IndexOf("//", StringComparison.Ordinal);
            string text = comment < 0 ? lines[i] : lines[i][..comment];
            foreach (string token in text.Split((char[])[' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries))
            {
                if (token == (items.Count == 0 ? ":" : "|"))
                {
                    Finish();
                    continue;
                }

                if (words.Count == 0 && settings.Values.Count == 0)
                    line = i + 1;
                int equals = token.IndexOf('=');
                if (equals > 0)
                    settings.Set(token[..equals], token[(equals + 1)..]);
                else
                    words.Add(token);
            }
        }

        if (words.Count == 0 && items.Count == 0)
            return;
        Finish();
        if (items[0].Words.Length == 0)
            Mistake(line, "an entry begins with a word");
        else
            Entries.Add(new SoundEntry(items[0], [.. items[1..]]));

        void Finish()
        {
            items.Add(new SoundItem([.. words], settings, line));
            words.Clear();
            settings = new SoundSettings();
        }
    }
}
