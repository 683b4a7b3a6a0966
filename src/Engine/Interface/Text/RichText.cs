using System.Globalization;

namespace Engine;

/// <summary>How letters differ from the rest of their text.</summary>
readonly record struct LetterLook(Color32? Color, float Scale, bool IsBold);

/// <summary>
/// Reads the marks in a text: &lt;color=#RRGGBB&gt;, &lt;size=120%&gt; and &lt;b&gt;, each with its closing mark.
/// Whatever else stands in angle brackets is text.
/// </summary>
struct RichText(float fontSize)
{
    readonly List<(char Kind, LetterLook Before)> _open = [];

    public LetterLook Look { get; private set; } = new(null, 1, false);

    /// <summary>The length of the mark at the start of the text; 0 when there is none.</summary>
    public int ReadMark(ReadOnlySpan<char> text)
    {
        var end = text.IndexOf('>');
        if (end < 2)
            return 0;
        var mark = text[1..end];
        if (mark[0] == '/')
            return Close(mark[1..]) ? end + 1 : 0;
        var equals = mark.IndexOf('=');
        var name = equals < 0 ? mark : mark[..equals];
        var value = equals < 0 ? default : mark[(equals + 1)..].Trim('"');
        return Open(name, value) ? end + 1 : 0;
    }

    bool Open(ReadOnlySpan<char> name, ReadOnlySpan<char> value)
    {
        var look = Look;
        if (name.Equals("color", StringComparison.OrdinalIgnoreCase))
        {
            if (!Color.TryParse(value, out var color))
                return false;
            look = look with { Color = color };
        }
        else if (name.Equals("size", StringComparison.OrdinalIgnoreCase))
        {
            var isPart = value.EndsWith("%");
            if (!float.TryParse(isPart ? value[..^1] : value, CultureInfo.InvariantCulture, out var size) || size <= 0)
                return false;
            look = look with { Scale = isPart ? size / 100 : size / fontSize };
        }
        else if (name.Equals("b", StringComparison.OrdinalIgnoreCase))
            look = look with { IsBold = true };
        else
            return false;
        _open.Add((char.ToLowerInvariant(name[0]), Look));
        Look = look;
        return true;
    }

    bool Close(ReadOnlySpan<char> name)
    {
        if (!(name.Equals("color", StringComparison.OrdinalIgnoreCase) || name.Equals("size", StringComparison.OrdinalIgnoreCase)
            || name.Equals("b", StringComparison.OrdinalIgnoreCase)))
            return false;
        var kind = char.ToLowerInvariant(name[0]);
        for (var i = _open.Count - 1; i >= 0; i--)
        {
            if (_open[i].Kind != kind)
                continue;
            var before = _open[i].Before;
            Look = kind switch
            {
                'c' => Look with { Color = before.Color },
                's' => Look with { Scale = before.Scale },
                _ => Look with { IsBold = before.IsBold },
            };
            _open.RemoveAt(i);
            break;
        }
        return true;
    }
}
