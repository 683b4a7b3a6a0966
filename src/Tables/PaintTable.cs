using System.IO;
using System.Linq;
using System.Text.RegularExpressions;
using Engine;

namespace Tables;

/// <summary>
/// The table paints.tsv, which has some shades of each paint, from dark to light. With it a picture that comes again is painted anew: where
/// its row says "steel=gold", each shade of steel becomes the one of gold that lies at the same place.
/// </summary>
sealed partial class PaintTable
{
    const int Steps = 60;        // from the darkest shade to the lightest
    const float Reach = 0.18f;   // a colour that lies farther from all shades belongs to no paint

    readonly List<Paint> _paints = [];

    sealed record Paint(string Name, Color[] Shades, bool IsInDrawings);

    public PaintTable(Mistakes mistakes)
    {
        var table = Table.Read("paints", mistakes);
        table.ExpectUnique("paint");
        foreach (var row in table.Rows)
        {
            var shades = row.Colors("shades");
            if (shades.Length < 2)
                row.Report("shades: write at least two, the darkest first");
            else
                _paints.Add(new(row["paint"], Blend(shades), IsInDrawings: !row.Has("only_new")));
        }
    }

    /// <summary>Names a drawing in other paints.</summary>
    /// <param name="swaps">Paints of the drawing and what they become, such as "steel=gold teal=ruby".</param>
    /// <param name="row">The row that wants it and is told what cannot be done. Without a row, the drawing may lack these paints.</param>
    public string Repaint(string drawing, string swaps, Row? row)
    {
        if (swaps == "")
            return drawing;
        var colors = ColorsOf(drawing);
        var pairs = new List<string>();
        foreach (var swap in swaps.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (swap.Split('=') is not [var from, var to] || _paints.Find(paint => paint.Name == to) is not { } other)
                row?.Report($"repainted: \"{swap}\" is not like steel=gold, with names from paints.tsv");
            else if (!colors.Contains(from))
                row?.Report($"repainted: {drawing}.svg has no {from}, but {string.Join(", ", colors.Select(static paint => paint.Key))}");
            else
                pairs.AddRange(colors[from].Select(color => $"{color.Code}={other.Shades[color.Step].ToString()[1..7]}"));
        }
        return pairs.Count == 0 ? drawing : $"{drawing}[{string.Join(' ', pairs)}]";
    }

    /// <summary>All colours of a drawing by the name of their paint, each with its step from dark to light.</summary>
    ILookup<string, (string Code, int Step)> ColorsOf(string drawing)
    {
        var text = File.ReadAllText(DataFolders.ContentFile($"art/{drawing}.svg"));
        var codes = ColorCode().Matches(text).Select(static code => code.Value).Distinct();
        return codes.Select(code => (Code: code, Place: Find(code)))
            .Where(static color => color.Place.Paint != null)
            .ToLookup(static color => color.Place.Paint!.Name, static color => (color.Code, color.Place.Step));
    }

    (Paint? Paint, int Step) Find(string code)
    {
        Color.TryParse(code, out var color);
        (Paint?, int) nearest = default;
        var least = Reach;
        foreach (var paint in _paints.Where(static paint => paint.IsInDrawings))
            for (var step = 0; step <= Steps; step++)
            {
                var distance = (paint.Shades[step] - color).ToVector().Length();
                if (distance < least)
                    (nearest, least) = ((paint, step), distance);
            }
        return nearest;
    }

    /// <summary>Fills up the few shades of a table row to all steps.</summary>
    static Color[] Blend(Color[] shades) => [.. Enumerable.Range(0, Steps + 1).Select(step =>
    {
        var place = (shades.Length - 1) * step / (float)Steps;
        return Color.Lerp(shades[(int)place], shades[(int)MathF.Ceiling(place)], place % 1);
    })];

    [GeneratedRegex("(?<=#)[0-9A-F]{6}\\b", RegexOptions.IgnoreCase)]
    private static partial Regex ColorCode();
}
