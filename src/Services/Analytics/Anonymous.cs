using Engine;

namespace Services.Analytics;

/// <summary>Takes folders out of messages, because those of a computer often bear the player's name.</summary>
static class Anonymous
{
    const int Longest = 4000;   // characters

    public static string Shorten(string text)
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        foreach (var folder in (ReadOnlySpan<string>)[DataFolders.Player, AppContext.BaseDirectory, home])
            if (folder.Length > 1)
                text = text.Replace(folder, "~", StringComparison.OrdinalIgnoreCase);
        return text.Length <= Longest ? text : text[..Longest];
    }
}
