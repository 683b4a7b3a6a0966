using System.Globalization;
using DevTools.Sheets;
using Engine;
using Game.Config;
using Game.Models;

namespace Tables;

/// <summary>A line of a table. A cell that cannot be read is reported, and read as 0 or an empty value.</summary>
sealed class Row(Table table, GoogleTableData data, int row)
{
    int Line => row + 1;

    public string Place => $"{table.File}({Line})";

    public string this[string column] => data.GetVar(IndexOf(column), row);

    int IndexOf(string column)
    {
        var index = Array.IndexOf(table.Columns, column);
        if (index < 0)
            throw new MissingColumnException(table.File, column, Nearest.Hint(column, table.Columns));
        return index;
    }

    public bool Has(string column) => this[column] != "";

    public string[] Words(string column) => this[column].Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <param name="text">The mistake. When it begins with the name of a column and a colon, it is shown at that cell.</param>
    public void Report(string text) =>
        table.Mistakes.Add(table.File, Line, text, 1 + Array.IndexOf(table.Columns, text[..Math.Max(0, text.IndexOf(':'))]));

    /// <param name="orElse">The number for an empty cell. Without it an empty cell is a mistake.</param>
    public int Int(string column, int least = 0, int? orElse = null)
    {
        if (!Has(column) && orElse is { } usual)
            return usual;
        if (!data.Int.Get(row, IndexOf(column), out var value))
            Report($"{column}: \"{this[column]}\" is no whole number");
        else if (value < least)
            Report($"{column}: {value} is less than {least}");
        return value;
    }

    public double Number(string column)
    {
        if (!data.Double.Get(row, IndexOf(column), out var value) || !double.IsFinite(value))
            Report($"{column}: \"{this[column]}\" is no number");
        else if (value < 0)
            Report($"{column}: {value} is less than 0");
        return value;
    }

    /// <summary>Reports a 0 with which a machine would never do its work.</summary>
    /// <param name="isNeeded">Reports an empty cell too.</param>
    public void ExpectWork(string column, bool isNeeded = false)
    {
        if (Has(column) && TryNumber(this[column], out var value) && value == 0)
            Report($"{column}: with 0 it would never work; write more than 0");
        else if (!Has(column) && isNeeded)
            Report($"{column}: without a number it would never work; write more than 0");
    }

    public double[] Numbers(string column) => Array.ConvertAll(Words(column), word =>
    {
        if (!TryNumber(word, out var value))
            Report($"{column}: \"{word}\" is no number");
        return value;
    });

    /// <summary>Reads colours such as "8E93B4 F4F5FB".</summary>
    public Color[] Colors(string column) => Array.ConvertAll(Words(column), word =>
    {
        if (!Color.TryParse(word, out var color))
            Report($"{column}: \"{word}\" is no colour such as F4F5FB");
        return color;
    });

    /// <param name="orElse">The value for an empty cell. Without it an empty cell is a mistake.</param>
    public T Name<T>(string column, T? orElse = null) where T : struct, Enum =>
        !Has(column) && orElse is { } usual ? usual : Name<T>(column, this[column]);

    /// <summary>Reads a currency, and reports one that players cannot own.</summary>
    public CurrencyTypeEnum Currency(string column)
    {
        var currency = Name<CurrencyTypeEnum>(column);
        if (!CurrencyModel.IsKept(currency))
            ReportLost(column, currency.ToString());
        return currency;
    }

    /// <summary>Says that a currency is named for which no save has a place.</summary>
    public void ReportLost(string column, string currency) =>
        Report($"{column}: no save keeps \"{currency}\", so it would be lost; CurrencyModel.HomeOf says where each currency is kept");

    public T[] Names<T>(string column) where T : struct, Enum => Array.ConvertAll(Words(column), word => Name<T>(column, word));

    public bool YesOrNo(string column)
    {
        if (this[column] is not ("yes" or "no"))
            Report($"{column}: yes or no, not \"{this[column]}\"");
        return this[column] == "yes";
    }

    /// <summary>Reads a span such as "3-5".</summary>
    public (double From, double To) Span(string column)
    {
        if (this[column].Split('-') is [var first, var second] && TryNumber(first, out var from) && TryNumber(second, out var to))
        {
            if (from > to)
                Report($"{column}: {from} is more than {to}");
            return (from, to);
        }
        Report($"{column}: \"{this[column]}\" is no span such as 3-5");
        return default;
    }

    public RangeInt Range(string least, string most)
    {
        var range = new RangeInt { min = Int(least), max = Int(most) };
        if (range.min > range.max)
            Report($"{least} {range.min} is more than {most} {range.max}");
        return range;
    }

    public LevelId Level(string column)
    {
        if (!LevelId.TryParse(this[column], out var level) || level.ToString() != this[column])
            Report($"{column}: \"{this[column]}\" is no level such as 3-12");
        return level;
    }

    /// <summary>Reads rewards such as "Soft:40 Hard:8".</summary>
    public List<(string Name, int Amount)> Amounts(string column)
    {
        var amounts = new List<(string, int)>();
        foreach (var word in Words(column))
        {
            if (word.Split(':') is [var name, var number] && TryAmount(number, out var amount))
                amounts.Add((name, amount));
            else
                Report($"{column}: \"{word}\" is no reward such as Soft:40");
        }
        return amounts;
    }

    /// <summary>Reads the name of a text, and reports one that the game does not have.</summary>
    public string Text(string column) => Text(column, this[column]);

    public string Text(string column, string key)
    {
        try
        {
            LocalizedString.Parse(key);
        }
        catch (FormatException e)
        {
            Report($"{column}: {e.Message}");
        }
        return key;
    }

    public string Picture(string column)
    {
        if (!SpriteLibrary.Exists(this[column]))
            Report($"{column}: there is no picture \"{this[column]}\"{Nearest.Hint(this[column], SpriteLibrary.PathsIn())}");
        return this[column];
    }

    T Name<T>(string column, string text) where T : struct, Enum
    {
        if (Enum.IsDefined(typeof(T), text))
            return Enum.Parse<T>(text);
        Report($"{column}: \"{text}\" is no {typeof(T).Name}{Nearest.Hint(text, Enum.GetNames<T>())}");
        return default;
    }

    static bool TryAmount(string text, out int value) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out value);

    static bool TryNumber(string text, out double value) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value) && double.IsFinite(value);
}

/// <summary>A table lacks a column, so that none of its lines can be read.</summary>
sealed class MissingColumnException(string file, string column, string hint) : Exception($"there is no column \"{column}\"{hint}")
{
    public string File => file;
}
