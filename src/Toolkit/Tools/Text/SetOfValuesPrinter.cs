using System.Text;

namespace Varnholt.Tools;

/// <summary>Something that lays text out in lines.</summary>
public abstract class StringPrinter
{
    public int LineWidth = 150;
}

/// <summary>Lays named values out as a table, for logs and developer screens.</summary>
public sealed class SetOfValuesPrinter(string title) : StringPrinter
{
    readonly List<string> _values = [];
    readonly List<string> _names = [];
    readonly string _title = title + ": ";

    public SetOfValuesPrinter AddVarValue(string value)
    {
        _values.Add(value);
        return this;
    }

    public SetOfValuesPrinter AddVarName(string name)
    {
        _names.Add(name);
        return this;
    }

    public string Print()
    {
        if (_values.Count != _names.Count)
            return "Error: names and values counts are different!";

        int valueWidth = Longest(_values);
        int nameWidth = Longest(_names);
        int cell = valueWidth + nameWidth + 2;
        int perLine = LineWidth / cell;
        int gap = perLine == 0 ? 1 : LineWidth % cell / perLine + 1;

        var text = new StringBuilder(_title).AppendLine().Append(' ');
        for (int i = 0; i < _values.Count; i++)
        {
            text.Append(_values[i].PadLeft(valueWidth)).Append(':').Append(_names[i].PadRight(nameWidth));
            if (i == _values.Count - 1)
                break;
            if (perLine > 0 && (i + 1) % perLine == 0)
                text.AppendLine().Append(' ');
            else
                text.Append(' ', gap);
        }
        return text.ToString();
    }

    static int Longest(List<string> texts)
    {
        int longest = 0;
        foreach (var text in texts)
            longest = Math.Max(longest, text.Length);
        return longest;
    }
}
