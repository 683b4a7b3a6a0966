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
    /// Players who take their time and shall win an ordinary level too, and how many of them at the first try. Hard ones they win with a
    /// second chance.
    /// </summary>
    public static (string Player, double Share)[] FindSlowPlayers(LevelId level) => level switch
    {
        _ when IsHard(level) => [],
        { Restaurant: 1, Level: <= 12 } => [("slow", 0.75), ("slower", 0.5)],
        { Restaurant: 1 } => [("slow", 0.75)],
        { Restaurant: <= 3 } => [("slow", 0.67)],
        _ => [("slow", 0.5)],
    };

    /// <summary>
    /// Finds the clock and the goal with which the wanted share of tries wins. Most levels are won by the goal and leave time to the
    /// slowest try; where the plan says "hurry", every try reaches the goal, and the clock decides.
    /// </summary>
    /// <param name="slowTries">Tries of the slow players, and the share of them that shall win. They can only make a level easier.</param>
    /// <returns>
    /// The level, its clock, its goal, and what each try has counted: guests/hearts/smiles/bucks/seconds, and "rule" when it broke one.
    /// Says so when the lazy player wins too: then the level needs another goal.
    /// </returns>
    public static string Fit(LevelId level, PlayedLevel[] tries, PlayedLevel lazy, params (PlayedLevel[] Tries, double Share)[] slowTries)
    {
        var cells = ReadLevel(level);
        var (target, guests) = (cells[2], int.Parse(cells[6]));
        var isHurried = ReadPlan(level, "hurry") != "";
        (PlayedLevel[] Tries, double Share)[] all = [(tries, double.Parse(ReadPlan(level, "want"))), .. slowTries];
        var more = isHurried ? 0.1 : 0;
        var goal = all.Min(some => AtShare(some.Tries.Select(CountForGoal).OrderDescending(), some.Share + more));
        if (target == "Guests")
            goal = Math.Min(goal, guests * 8 / 9);   // one in nine may go unserved
        if (target == "Bucks")
            goal = Math.Min(goal, Tables.LevelTables.MostBucks(level));
        if (goal > 100)
            goal -= goal % 5;
        var lastWinner = all.Max(some => AtShare(some.Tries.Select(static t => t.Lasted).Order(), some.Share));
        var slowest = all.Max(static some => some.Tries.Max(static t => t.Lasted));
        var clock = isHurried ? (int)Math.Ceiling(lastWinner) + SecondsToSpareInHurry : (int)Math.Ceiling((slowest + SpareSeconds) / 5) * 5;
        var counts = tries.Select(Count);
        var warning = lazy.LostBy != "rule" && lazy.Reached >= goal && lazy.Lasted < clock ? " and wins" : "";
        return $"{level} {clock} {Math.Max(goal, 1)}   {string.Join(' ', counts)}   who serves nobody: {Count(lazy)}{warning}";

        static int CountForGoal(PlayedLevel t) => t.LostBy == "rule" ? 0 : t.Reached;

        static string Count(PlayedLevel t) =>
            $"{t.Served}/{t.Likes}/{t.Smiles}/{t.Bucks}/{t.Lasted:0}{(t.LostBy == "rule" ? "/rule" : "")}";

        // What so many of them reach, the best first.
        static T AtShare<T>(IOrderedEnumerable<T> sorted, double share) =>
            sorted.ElementAt(Math.Min((int)(sorted.Count() * share), sorted.Count() - 1));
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

    /// <summary>Writes the clock and the goal that <see cref="Fit"/> has found into the level's table.</summary>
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
