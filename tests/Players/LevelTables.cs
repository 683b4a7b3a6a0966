using System.IO;
using System.Linq;
using Engine;
using Game.Models;

namespace Players;

/// <summary>Clocks and goals in content/config/balance, found by playing.</summary>
static class LevelTables
{
    const int SpareSeconds = 12;   // for who is a little slower than the slowest try

    static string PathOf(string table) => Path.Combine(DataFolders.Content, "config", "balance", table + ".tsv");

    /// <summary>
    /// The level, the clock that the slowest try needs, the goal that the wanted share of tries has reached, and what each try has counted:
    /// guests/hearts/smiles/bucks/seconds, and "rule" when it broke one. Names a goal that the lazy player reaches too: such a level needs another one.
    /// </summary>
    public static string Fit(LevelId level, PlayedLevel[] tries, PlayedLevel lazy)
    {
        var cells = ReadLevel(level);
        var (target, guests) = (cells[2], int.Parse(cells[6]));
        int[] reached = [.. tries.Select(static t => t.LostBy == "rule" ? 0 : t.Reached).OrderDescending()];
        var goal = reached[Math.Min((int)(reached.Length * ReadWantedShare(level)), reached.Length - 1)];
        if (target == "Guests")
            goal = Math.Min(goal, guests * 8 / 9);   // one in nine may go unserved
        if (target == "Bucks")
            goal = Math.Min(goal, Tables.LevelTables.MostBucks(level));
        if (goal > 100)
            goal -= goal % 5;
        var clock = (int)Math.Ceiling((tries.Max(static t => t.Lasted) + SpareSeconds) / 5) * 5;
        var counts = tries.Select(static t => $"{t.Served}/{t.Likes}/{t.Smiles}/{t.Bucks}/{t.Lasted:0}{(t.LostBy == "rule" ? "/rule" : "")}");
        var warning = lazy.LostBy != "rule" && lazy.Reached >= goal ? $"   who serves nobody reaches {lazy.Reached}" : "";
        return $"{level} {clock} {Math.Max(goal, 1)}   {string.Join(' ', counts)}{warning}";
    }

    public static bool IsHard(LevelId level) => ReadLevel(level)[5] == "Hard";

    static string[] ReadLevel(LevelId level) => ReadLines($"levels-{level.Restaurant}").First(cells => cells[0] == $"{level}");

    /// <summary>The share of players that shall win at the first try.</summary>
    static double ReadWantedShare(LevelId level) => double.Parse(ReadLines("plan").First(cells => (cells[0], cells[1]) == ($"{level.Restaurant}", $"{level.Level}"))[8]);

    static IEnumerable<string[]> ReadLines(string table) => File.ReadLines(PathOf(table)).Select(static line => line.Split('\t'));

    /// <summary>What <see cref="Fit"/> has said.</summary>
    public static void Write(string fit)
    {
        if (fit.Split(' ') is not [var level, var clock, var goal, ..])
            return;
        var path = PathOf($"levels-{LevelId.Parse(level).Restaurant}");
        // The other processes read it meanwhile.
        File.WriteAllLines(path + ".new", File.ReadAllLines(path).Select(line =>
        {
            var cells = line.Split('\t');
            if (cells[0] == level)
                (cells[1], cells[3]) = (clock, goal);
            return string.Join('\t', cells);
        }));
        File.Move(path + ".new", path, overwrite: true);
    }
}
