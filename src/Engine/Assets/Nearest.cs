namespace Engine;

/// <summary>Finds what somebody probably meant.</summary>
public static class Nearest
{
    /// <summary>The end of a message, such as "; near: "x"", with the most alike of the names; nothing when none is alike.</summary>
    public static string Hint(string wrong, IEnumerable<string> names)
    {
        var (best, distance) = ("", Math.Max(2, wrong.Length / 3) + 1);
        foreach (var name in names)
        {
            if (name == wrong)
                continue;   // it is there, but not as what was asked for
            var d = Distance(wrong, name, distance);
            if (d < distance)
                (best, distance) = (name, d);
        }
        return best == "" ? "" : $"; near: \"{best}\"";
    }

    static int Distance(string a, string b, int limit)
    {
        if (Math.Abs(a.Length - b.Length) >= limit)
            return limit;
        var row = new int[b.Length + 1];
        for (var j = 0; j <= b.Length; j++)
            row[j] = j;
        for (var i = 1; i <= a.Length; i++)
        {
            var diagonal = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var same = char.ToLowerInvariant(a[i - 1]) == char.ToLowerInvariant(b[j - 1]);
                var cost = Math.Min(Math.Min(row[j], row[j - 1]) + 1, diagonal + (same ? 0 : 1));
                (diagonal, row[j]) = (row[j], cost);
            }
        }
        return row[b.Length];
    }
}
