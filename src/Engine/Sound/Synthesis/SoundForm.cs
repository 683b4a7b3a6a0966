using System.Globalization;
using System.Linq;

namespace Engine.Synthesis;

/// <summary>
/// What a setting may look like, written as an author reads it: "hz:db:q,.." is a list of three numbers, and
/// "hz[:q]" one or two. The same text checks the value and explains a mistake.
/// </summary>
sealed class SoundForm(string form)
{
    public bool Fits(string value)
    {
        if (form.EndsWith(",..", StringComparison.Ordinal))
            return value.Split(',').All(part => FitsOne(form[..^3], part));
        if (form.EndsWith(":..", StringComparison.Ordinal))
            return value.Split(':').All(part => FitsOne(form[..^3], part));
        return FitsOne(form, value);
    }

    public static bool IsNumber(string text) =>
        double.TryParse(text, NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out _);

    public static bool IsNote(string text)
    {
        int octave = text.Length > 1 && text[1] is '#' or 'b' ? 2 : 1;
        return text.Length == octave + 1 && text[0] is >= 'A' and <= 'G' && char.IsAsciiDigit(text[octave]);
    }

    static bool FitsOne(string form, string value)
    {
        int at = 0;
        for (int i = 0; i < form.Length; i++)
        {
            char mark = form[i];
            if (mark == ']')
                continue;
            if (mark == '[')      // an optional rest begins with the mark that announces it
            {
                if (at >= value.Length || value[at] != form[i + 1])
                    i = form.IndexOf(']', i);
                continue;
            }

            if (!char.IsLetterOrDigit(mark))
            {
                if (at >= value.Length || value[at++] != mark)
                    return false;
                continue;
            }

            string word = Word(form, i), part = Word(value, at);
            if (!IsOfKind(word, part))
                return false;
            i += word.Length - 1;
            at += part.Length;
        }

        return at == value.Length;
    }

    static string Word(string text, int from)
    {
        int end = text.AsSpan(from).IndexOfAny(":>,[]");
        return end < 0 ? text[from..] : text.Substring(from, end);
    }

    static bool IsOfKind(string word, string text) => word switch
    {
        "note" => IsNote(text),
        "letter" => text.Length == 1 && "aoueim".Contains(text[0]),
        "word" => text.Length > 0,
        "role" => text is "tune" or "chord" or "bass" or "hit",
        _ => IsNumber(text),
    };

    /// <summary>Forms by key: "a d s=seconds lp hp=hz[>hz][:q]".</summary>
    public static Dictionary<string, SoundForm> Table(string text, params Dictionary<string, SoundForm>[] more)
    {
        var table = new Dictionary<string, SoundForm>();
        var keys = new List<string>();
        foreach (string word in text.Split((char[])[' ', '\n', '\r'], StringSplitOptions.RemoveEmptyEntries))
        {
            int equals = word.IndexOf('=');
            keys.Add(equals < 0 ? word : word[..equals]);
            if (equals < 0)
                continue;
            var form = new SoundForm(word[(equals + 1)..]);
            foreach (string key in keys)
                table[key] = form;
            keys.Clear();
        }

        foreach (var other in more)
        {
            foreach (var (key, form) in other)
                table.TryAdd(key, form);
        }

        return table;
    }

    /// <summary>Reports settings that are unknown or look wrong, and drops them: the rest is still good.</summary>
    public static void Check(SoundText file, SoundItem item, Dictionary<string, SoundForm> forms)
    {
        foreach (var (key, value) in item.Settings.Values.ToArray())
        {
            if (!forms.TryGetValue(key, out var form))
                file.Unknown(item.Line, "setting", key, forms.Keys);
            else if (!form.Fits(value))
                file.Mistake(item.Line, $"{key}={value} should look like {key}={form}");
            else
                continue;
            item.Settings.Remove(key);
        }
    }

    public override string ToString() => form;
}
