using Engine;

namespace Services.Analytics;

/// <summary>Takes out of a message what would tell who the player is: the folders of his computer bear his name.</summary>
static class Anonymous
{
    const int Longest = 4000;   // characters

    public static string Shorten(string text)
    {
        foreach (var folder in (ReadOnlySpan<string>)[DataFolders.Player, AppContext.BaseDirectory, Environment.GetFolderPath(Environment.SpecialFolder.UserProfile)])
            if (folder.Length > 1)
                text = text.Replace(folder, "~", StringComparison.OrdinalIgnoreCase);
        return text.Length <= Longest ? text : text[..Longest];
    }
}
