using System.Linq;
using System.Text.RegularExpressions;

namespace Engine.Synthesis;

/// <summary>
/// What a setting may look like, written as an author reads it: "hz:db:q,.." is a list of three numbers.
/// The same text checks the value and explains a mistake.
/// </summary>
sealed class SoundForm
{
    const string Number = @"-?(\d+\.?\d*|\.\d+)";

    readonly string _form;
    readonly Regex _check;

    SoundForm(string form)
    {
        _form = form;
        bool list = form.EndsWith(",..", StringComparison.Ordinal), row = form.EndsWith(":..", StringComparison.Ordinal);
        string optional = (list || row ? form[..^3] : form).Replace("[", "(").Replace("]", ")?");
        string one = Regex.Replace(optional, "[a-z0-9]+", word => word.Value switch
        {
            "note" => @"[A-G][#b]?\d",
            "letter" => "[aoueim]",
            "word" => "[a-z_0-9]+",
            "role" => "(tune|chord|bass|hit)",
            _ => Number,
        });
        _check = new Regex($"^{one}{(list ? $"(,{one})*" : row ? $"(:{one})*" : "")}$");
    }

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
            else if (!form._check.IsMatch(value))
                file.Mistake(item.Line, $"{key}={value} should look like {key}={form._form}");
            else
                continue;
            item.Settings.Remove(key);
        }
    }
}
