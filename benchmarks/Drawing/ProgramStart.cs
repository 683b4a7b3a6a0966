using System.Diagnostics;
using System.Globalization;
using System.IO;
using System.Linq;

namespace Benchmarks.Drawing;

/// <summary>
/// How soon programs show their first picture and their menu, beside an empty window. They start in turn, so that whatever
/// else the computer does slows all of them alike.
/// </summary>
static class ProgramStart
{
    const int Rounds = 15;
    const double SecondsToFillCaches = 40;

    /// <param name="games">Files to start, such as a published restaurant and a built restaurant.dll.</param>
    public static void Run(string[] games)
    {
        var folder = Directory.CreateTempSubdirectory("restaurant-").FullName;
        var script = Path.Combine(folder, "script");
        File.WriteAllText(script, string.Create(CultureInfo.InvariantCulture, $"{SecondsToFillCaches} quit"));
        string[][] programs =
        [
            [typeof(ProgramStart).Assembly.Location, "window"],
            .. games.Select(g => (string[])[g, "--data", folder, "--play", script]),
        ];
        if (games.Length > 0)
            Start(programs[^1], toEnd: true);
        var times = programs.Select(static _ => new Dictionary<string, List<double>>()).ToArray();
        for (var round = 0; round < Rounds; round++)
            for (var i = 0; i < programs.Length; i++)
                foreach (var stage in Start(programs[i], toEnd: false))
                    Add(times[i], stage);
        for (var i = 0; i < programs.Length; i++)
        {
            var stages = times[i].Select(s => FormattableString.Invariant($"{s.Key} {Median(s.Value):0.00} s"));
            Console.WriteLine($"{(i == 0 ? "empty window" : games[i - 1])}: {string.Join(", ", stages)}");
        }
        Directory.Delete(folder, true);
    }

    /// <summary>What the program says about its start, such as "menu 1.53 s".</summary>
    static string[] Start(string[] program, bool toEnd)
    {
        var isLibrary = program[0].EndsWith(".dll", StringComparison.Ordinal);
        var (file, arguments) = isLibrary ? ("dotnet", program) : (program[0], program[1..]);
        using var process = Process.Start(new ProcessStartInfo(file, arguments) { RedirectStandardOutput = true })!;
        const string mark = "Start: ";
        string? line;
        do
            line = process.StandardOutput.ReadLine();
        while (line?.StartsWith(mark, StringComparison.Ordinal) == false);
        if (toEnd)
            process.StandardOutput.ReadToEnd();
        else
            process.Kill();
        process.WaitForExit();
        return line?[mark.Length..].Split(", ")
            ?? throw new InvalidOperationException($"{program[0]} ended without a word about its start.");
    }

    static void Add(Dictionary<string, List<double>> times, string stage)
    {
        var words = stage.Split(' ');
        var name = string.Join(' ', words[..^2]);
        if (!times.TryGetValue(name, out var all))
            times[name] = all = [];
        all.Add(double.Parse(words[^2], CultureInfo.InvariantCulture));
    }

    static double Median(List<double> values) => values.Order().ElementAt(values.Count / 2);
}
