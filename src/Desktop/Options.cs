using System.Globalization;
using System.IO;

namespace Desktop;

/// <summary>What the command line asks for. The switches are described in docs/development.md.</summary>
sealed class Options
{
    public string? Draw { get; private set; }
    public string DrawFile { get; private set; } = "";
    public string? Open { get; private set; }
    public List<double> Moments { get; } = [];
    public (int Width, int Height)? Size { get; private set; }
    public bool Headless { get; private set; }
    public string? Script { get; private set; }
    public string? Data { get; private set; }
    public int? Seed { get; private set; }
    public string? Language { get; private set; }
    public float Speed { get; private set; } = 1;
    public bool CheckContent { get; private set; }
    public string? Server { get; private set; }
    public string? Variables { get; private set; }

    /// <summary>
    /// True when a developer runs the game for something special. Of the game as players start it, there is only one at a time.
    /// </summary>
    public bool IsErrand => Headless || CheckContent || (Draw ?? Open ?? Script) != null;

    /// <summary>All switches and what follows them.</summary>
    public const string Usage = """
        --draw NAME FILE.png   --open NAME   --at SECONDS   --size 1280x720   --headless   --play FILE   --data FOLDER   --seed NUMBER
        --language CODE   --speed FACTOR   --server ADDRESS   --variables FILE   --check-content
        """;

    /// <exception cref="FormatException">A switch is wrong; the message says how.</exception>
    public static Options Parse(string[] words)
    {
        var options = new Options();
        for (var i = 0; i < words.Length; i++)
        {
            var word = words[i];
            switch (word)
            {
                case "--draw":
                    options.Draw = Next("a name and a file");
                    options.DrawFile = Next("a file ending in .png");
                    break;
                case "--open":
                    options.Open = Next("a name");
                    break;
                case "--at":
                    foreach (var moment in Next("seconds").Split(','))
                        options.Moments.Add(Number(moment));
                    while (i + 1 < words.Length && words[i + 1] is [>= '0' and <= '9', ..])
                        options.Moments.Add(Number(words[++i]));
                    break;
                case "--size":
                    options.Size = ParseSize(Next("a size such as 1280x720"));
                    break;
                case "--headless":
                    options.Headless = true;
                    break;
                case "--play":
                    options.Script = Path.GetFullPath(Next("a file"));
                    break;
                case "--data":
                    options.Data = Next("a folder");
                    break;
                case "--seed":
                    options.Seed = (int)Number(Next("a whole number"));
                    break;
                case "--language":
                    options.Language = Next("a code such as en");
                    break;
                case "--speed":
                    options.Speed = (float)Number(Next("a factor"));
                    if (options.Speed == 0)
                        throw new FormatException("--speed needs a factor above 0");
                    break;
                case "--server":
                    options.Server = ParseAddress(Next("an address such as http://127.0.0.1:8090"));
                    break;
                case "--variables":
                    options.Variables = Path.GetFullPath(Next("a file"));
                    break;
                case "--check-content":
                    options.CheckContent = true;
                    break;
                default:
                    throw new FormatException($"there is no switch {word}");
            }

            string Next(string what)
            {
                if (i + 1 >= words.Length || string.IsNullOrWhiteSpace(words[i + 1]) || words[i + 1].StartsWith("--"))
                    throw new FormatException($"{word} needs {what}");
                i++;
                return words[i];
            }

            double Number(string text)
            {
                if (!double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) || !(number >= 0))
                    throw new FormatException($"{word}: \"{text}\" is no number");
                return number;
            }
        }
        return options;
    }

    static (int Width, int Height) ParseSize(string text)
    {
        if (text.Split('x') is [var first, var second] && int.TryParse(first, out var width) && int.TryParse(second, out var height))
            if (width is >= 16 and <= 16384 && height is >= 16 and <= 16384)
                return (width, height);
        throw new FormatException("--size needs a size such as 1280x720");
    }

    static string ParseAddress(string text)
    {
        if (Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is "http" or "https")
            return text;
        throw new FormatException($"--server: \"{text}\" is no address such as http://127.0.0.1:8090");
    }
}
