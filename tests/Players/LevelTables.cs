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

    static string PathOf(LevelId level) => Path.Combine(DataFolders.Content, "config", "balance", $"levels-{level.Restaurant}.tsv");

    /// <summary>
    /// The other players who shall win a level at the first try, and how many of them. Each has a column, which is empty where a level is
    /// not made for that player.
    /// </summary>
    public static (string Player, double Share)[] FindOthers(LevelId level)
    {
        var cells = ReadLevel(level);
        return
        [
            .. Habits.All.Keys
                .Where(player => cells.GetValueOrDefault(player, "") != "")
                .Select(player => (player, double.Parse(cells[player]))),
        ];
    }

    /// <summary>
    /// Finds the highest goal with which everybody wins as often as he shall, and the clock. Most levels are won by the goal and leave time
    /// to the slowest try; where the table says "hurry", every try reaches the goal, and the clock decides.
    /// </summary>
    /// <param name="others">Tries of other players, and the share of them that shall win. They can only make a level easier.</param>
    /// <returns>
    /// The level, its clock, its goal, when that is reached, and what each try has counted: guests/likes/smiles/bucks/seconds, and "rule"
    /// when it broke one. Says so when the lazy player wins too: then the level needs another goal.
    /// </returns>
    public static string Fit(LevelId level, PlayedLevel[] tries, PlayedLevel lazy, params (PlayedLevel[] Tries, double Share)[] others)
    {
        var cells = ReadLevel(level);
        var (target, guests) = (cells["target"], int.Parse(cells["guests"]));
        var isHurried = cells["hurry"] != "";
        (PlayedLevel[] Tries, double Share)[] all = [(tries, double.Parse(cells["want"])), .. others];
        var goal = all.Min(some => FindGoal(some.Tries, some.Share + (isHurried ? 0.1 : 0), target));
        if (target == "Guests")
            goal = Math.Min(goal, guests * 8 / 9);   // one in nine may go unserved
        if (target == "Bucks")
            goal = Math.Min(goal, Tables.LevelTables.MostBucks(level) * 97 / 100);   // a cheaper dish may come one day
        if (goal > 100)
            goal -= goal % 5;
        goal = Math.Max(goal, 1);
        var lastWinner = all.Max(some => AtShare(some.Tries.Select(static t => t.Lasted).Order(), some.Share));
        var slowest = all.Max(static some => some.Tries.Max(static t => t.Lasted));
        var clock = isHurried ? (int)Math.Ceiling(lastWinner) + SecondsToSpareInHurry : (int)Math.Ceiling((slowest + SpareSeconds) / 5) * 5;
        var counts = tries.Select(Count);
        var warning = lazy.LostBy != "rule" && lazy.Reached >= goal && lazy.Lasted < clock ? " and wins" : "";
        return $"{level} {clock} {goal}   after {AtShare(tries.Select(t => t.MomentOf(goal)).Order(), 0.5):0%}   "
            + $"{string.Join(' ', counts)}   who serves nobody: {Count(lazy)}{warning}";

        static string Count(PlayedLevel t) =>
            $"{t.Served}/{t.Likes}/{t.Smiles}/{t.Bucks}/{t.Lasted:0}{(t.LostBy == "rule" ? "/rule" : "")}";
    }

    /// <summary>
    /// What the wanted share of tries reaches. A few tries tell their average well, but not how far apart many would lie: so they count
    /// together with what is usual for such a goal.
    /// </summary>
    static int FindGoal(PlayedLevel[] tries, double share, string target)
    {
        const double MostToAskFor = 0.97, WeightOfUsual = 4;
        double[] reached = [.. tries.Where(static t => t.LostBy != "rule").Select(static t => (double)t.Reached)];
        if (reached.Length == 0)
            return 0;
        // Who breaks a rule loses with any goal.
        share = Math.Min(share * tries.Length / reached.Length, MostToAskFor);
        var average = reached.Average();
        var usual = average * target switch { "Smiles" => 0.19, "Likes" => 0.08, "Bucks" => 0.07, _ => 0.04 };
        var variance = (reached.Sum(count => (count - average) * (count - average)) + WeightOfUsual * usual * usual)
            / (reached.Length - 1 + WeightOfUsual);
        var deviations = Math.Log(share / (1 - share)) / 1.7;   // nearly those of a normal distribution
        return (int)Math.Floor(average - deviations * Math.Sqrt(variance) + 0.5);
    }

    /// <summary>What so many of them have, the first ones first.</summary>
    public static T AtShare<T>(IOrderedEnumerable<T> sorted, double share) =>
        sorted.ElementAt(Math.Min((int)(sorted.Count() * share), sorted.Count() - 1));

    public static bool IsHard(LevelId level) => ReadLevel(level)["difficulty"] == "Hard";

    /// <summary>What the table says of a level, by column.</summary>
    static Dictionary<string, string> ReadLevel(LevelId level)
    {
        var lines = File.ReadLines(PathOf(level)).Select(static line => line.Split('\t')).ToList();
        return lines[0].Zip(lines.First(cells => cells[0] == $"{level}")).ToDictionary();
    }

    /// <summary>Writes the clock and the goal that <see cref="Fit"/> has found into the level's table.</summary>
    public static void Write(string fit)
    {
        if (fit.Split(' ') is not [var level, var clock, var goal, ..])
            return;
        var path = PathOf(LevelId.Parse(level));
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
