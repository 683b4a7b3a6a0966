using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Game.Equipment;

/// <summary>A seat of a table, or the table itself, as taps name them: "table" or "table-seat".</summary>
/// <param name="Seat">-1 for the table itself.</param>
readonly record struct TableRef(TableData Table, int Seat)
{
    public override string ToString() => Seat < 0 ? Table.Id : string.Create(CultureInfo.InvariantCulture, $"{Table.Id}-{Seat}");

    public static bool TryParse([NotNullWhen(true)] string? text, IReadOnlyDictionary<string, TableData> tables, out TableRef found)
    {
        found = default;
        if (string.IsNullOrEmpty(text))
            return false;
        if (tables.TryGetValue(text, out var table))
        {
            found = new(table, -1);
            return true;
        }
        var split = text.LastIndexOf('-');
        if (split <= 0 || !tables.TryGetValue(text[..split], out table)
            || !int.TryParse(text.AsSpan(split + 1), NumberStyles.None, CultureInfo.InvariantCulture, out var seat))
            return false;
        found = new(table, seat);
        return true;
    }
}
