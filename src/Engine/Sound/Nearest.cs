namespace Engine;

/// <summary>Finds what an author probably meant.</summary>
static class Nearest
{
    public static string Name(string wrong, IEnumerable<string> names)
    {
        string best = "";
        int least = int.MaxValue;
        foreach (string name in names)
        {
            int distance = Distance(wrong, name);
            if (distance < least)
                (least, best) = (distance, name);
        }

        return best;
    }

    /// <summary>Letters to add, drop or change; the case costs nothing.</summary>
    static int Distance(string a, string b)
    {
        var row = new int[b.Length + 1];
        for (int j = 0; j <= b.Length; j++)
            row[j] = j;
        for (int i = 1; i <= a.Length; i++)
        {
            int diagonal = row[0];
            row[0] = i;
            for (int j = 1; j <= b.Length; j++)
            {
                int change = diagonal + (char.ToLowerInvariant(a[i - 1]) == char.ToLowerInvariant(b[j - 1]) ? 0 : 1);
                diagonal = row[j];
                row[j] = Math.Min(change, Math.Min(row[j], row[j - 1]) + 1);
            }
        }

        return row[b.Length];
    }
}
