using System.IO;
using System.Linq;
using Engine;
using Game.Models;

namespace Players;

/// <summary>Clocks and goals in content/config/balance, found by playing.</summary>
static class LevelTables
{
    const int SpareSeconds = 12;   // for who is a little slower than the slowest try
    const int SecondsToSpareInHurry = 4;

    static string PathOf(string table) => Path.Combine(DataFolders.Content, "config", "balance", table + ".tsv");

    /// <summary>
    /// The level, its clock, its goal, and what each try has counted: guests/hearts/smiles/bucks/seconds, and "rule" when it broke one. The wanted share of tries wins: most levels
    /// are won by the goal and leave time to the slowest try; where the plan says "hurry", every try reaches the goal, and the clock decides.
    /// Names a level that the lazy player wins too: it needs another goal.
    /// </summary>
    public static string Fit(LevelId level, PlayedLevel[] tries, PlayedLevel lazy)
    {
        var cells = ReadLevel(level);
        var (target, guests) = (cells[2], int.Parse(cells[6]));
        var isHurried = ReadPlan(level, "hurry") != "";
        var wanted = double.Parse(ReadPlan(level, "want"));
        var goal = AtShare(tries.Select(static t => t.LostBy == "rule" ? 0 : t.Reached).OrderDescending(), isHurried ? 1 : wanted);
        if (target == "Guests")
            goal = Math.Min(goal, guests * 8 / 9);   // one in nine may go unserved
        if (target == "Bucks")
            goal = Math.Min(goal, Tables.LevelTables.MostBucks(level));
        if (goal > 100)
            goal -= goal % 5;
        var lengths = tries.Select(static t => t.Lasted).Order();
        var clock = isHurried ? (int)Math.Ceiling(AtShare(lengths, wanted)) + SecondsToSpareInHurry : (int)Math.Ceiling((lengths.Last() + SpareSeconds) / 5) * 5;
        var counts = tries.Select(static t => $"{t.Served}/{t.Likes}/{t.Smiles}/{t.Bucks}/{t.Lasted:0}{(t.LostBy == "rule" ? "/rule" : "")}");
        var warning = lazy.LostBy != "rule" && lazy.Reached >= goal && lazy.Lasted < clock ? $"   who serves nobody reaches {lazy.Reached}" : "";
        return $"{level} {clock} {Math.Max(goal, 1)}   {string.Join(' ', counts)}{warning}";

        // What so many of them reach, the best first.
        T AtShare<T>(IEnumerable<T> sorted, double share) => sorted.ElementAt(Math.Min((int)(tries.Length * share), tries.Length - 1));
    }

    public static bool IsHard(LevelId level) => ReadLevel(level)[5] == "Hard";

    static string[] ReadLevel(LevelId level) => ReadLines($"levels-{level.Restaurant}").First(cells => cells[0] == $"{level}");

    /// <summary>"want" is the share of players that shall win at the first try, "hurry" says that the clock decides.</summary>
    static string ReadPlan(LevelId level, string column)
    {
        var lines = ReadLines("plan").ToList();
        return lines.First(cells => (cells[0], cells[1]) == ($"{level.Restaurant}", $"{level.Level}"))[Array.IndexOf(lines[0], column)];
    }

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
