using System.Diagnostics;
using System.Globalization;
using System.IO;
using System.Linq;
using Engine;
using Game.Models;
using Players;

// Plays levels as people do and tells how they went:
//   Players [FROM [TO]] [--player NAME,NAME...] [--tries N] [--seed N] [--processes N] [--lessons] [--second-chance] [--boost] [--hard]
//           [--measure | --fit] [--taps] [--cover FILE [--full]] [--size 1024x768]
// Without levels it plays all that players can reach, with --hard only those that are marked so. Players are good, average, slow, slower,
// unhurried, hasty, perfect and lazy (Habits). With --measure it plays without a clock and tells clocks, goals and what each try has
// counted; --fit also writes them into the tables, and thinks of other players. With --second-chance a lost level gets one; with
// --boost the player takes one along.
// With --taps somebody also taps at random, and the end tells how many of his taps got no answer.
// With --cover the end tells how much people, bubbles and things have hidden each other (Cover), and the file gets all sums; with --full,
// too, nine guests are there all the time.

CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
const int LastRestaurant = 6;
List<LevelId> ends = [];
var player = "average";
var tries = 5;
var seed = 1;
var processes = 3;
var part = -1;   // which share of the levels this process plays; -1 for the one that starts the others
var folder = "";
var withLessons = false;
var help = Help.None;
var onlyHard = false;
var measures = false;
var fits = false;
var size = "";
for (var i = 0; i < args.Length; i++)
{
    if (args[i] == "--player")
        player = args[++i];
    else if (args[i] == "--tries")
        tries = int.Parse(args[++i]);
    else if (args[i] == "--seed")
        seed = int.Parse(args[++i]);
    else if (args[i] == "--processes")
        processes = int.Parse(args[++i]);
    else if (args[i] == "--part")
        part = int.Parse(args[++i]);
    else if (args[i] == "--data")
        folder = args[++i];
    else if (args[i] == "--lessons")
        withLessons = true;
    else if (args[i] == "--second-chance")
        help |= Help.SecondChance;
    else if (args[i] == "--boost")
        help |= Help.Boost;
    else if (args[i] == "--hard")
        onlyHard = true;
    else if (args[i] == "--taps")
        Tapper.IsWanted = true;
    else if (args[i] == "--cover")
        Cover.SumsFile = args[++i];
    else if (args[i] == "--full")
        Cover.IsInCrowd = true;
    else if (args[i] == "--size")
        size = args[++i];
    else if (args[i] == "--measure")
        measures = true;
    else if (args[i] == "--fit")
        measures = fits = true;
    else if (LevelId.TryParse(args[i], out var level))
        ends.Add(level);
    else
        return Refuse($"There is no switch {args[i]}.");
}
var players = player.Split(',');
if (Array.Find(players, static name => !Habits.All.ContainsKey(name)) is { } stranger)
    return Refuse($"There is no player {stranger}; there are {string.Join(", ", Habits.All.Keys)}.");
if (fits && players.Length > 1)
    return Refuse("A goal is fitted to one player.");
return part < 0 ? Share() : PlayPart();

static int Refuse(string why)
{
    Console.Error.WriteLine(why);
    return 2;
}

// A game has one main thread, so several games are several processes.
int Share()
{
    var results = players.ToDictionary(static name => name, static _ => (Won: 0, Played: 0));
    var failed = false;
    folder = Directory.CreateTempSubdirectory("restaurant-players-").FullName;
    var workers = Enumerable.Range(0, processes).Select(number =>
    {
        string[] share = ["--part", $"{number}", "--processes", $"{processes}", "--data", Path.Combine(folder, $"{number}")];
        var worker = new Process { StartInfo = new(Environment.ProcessPath!, [.. args, .. share]) { RedirectStandardOutput = true } };
        worker.OutputDataReceived += (_, line) =>
        {
            if (line.Data?.Split('\t') is ["cover", var room, var pair, var sum, _])
                lock (results)
                    Cover.Sums[(int.Parse(room), pair)] = Cover.Sums.GetValueOrDefault((int.Parse(room), pair)) + double.Parse(sum);
            if (line.Data?.Split('\t') is ["taps", var what, var taps, var unheard, _])
                lock (results)
                    Tapper.Add(what, int.Parse(taps), int.Parse(unheard));
            if (line.Data?.Split('\t') is not [var name, var won, var played, var text])
                return;
            lock (results)
            {
                results[name] = (results[name].Won + int.Parse(won), results[name].Played + int.Parse(played));
                Console.WriteLine(text);
                if (fits)
                    LevelTables.Write(text);
            }
        };
        worker.Start();
        worker.BeginOutputReadLine();
        return worker;
    }).ToArray();
    foreach (var worker in workers)
    {
        worker.WaitForExit();
        failed |= worker.ExitCode != 0;
    }
    Directory.Delete(folder, recursive: true);
    Cover.Tell();
    Tapper.Tell();
    foreach (var (name, (won, played)) in results)
        Console.WriteLine($"{name}: won {won} of {played}");
    return failed ? 1 : 0;
}

int PlayPart()
{
    DataFolders.Player = folder;
    GameLoop.Reset();
    if (size.Split('x') is [var width, var height])
        Screen.SetSize(int.Parse(width), int.Parse(height));
    Log.Sink = static line =>
    {
        if (line.Kind is LogKind.Error or LogKind.Exception or LogKind.Assertion)
            Console.Error.WriteLine(line.Text);
    };
    foreach (var level in FindLevels().Where((_, i) => i % processes == part))
        foreach (var name in players)
            Tell(level, name, Play(level, name));
    foreach (var ((room, pair), sum) in Cover.Sums)
        Console.WriteLine($"cover\t{room}\t{pair}\t{sum}\t");
    foreach (var (what, (taps, unheard)) in Tapper.Sums)
        Console.WriteLine($"taps\t{what}\t{taps}\t{unheard}\t");
    return 0;
}

PlayedLevel[] Play(LevelId level, string name) =>
[
    .. Enumerable.Range(FirstSeed(level), tries)
        .Select(number => PlayedLevel.Play(level, Habits.All[name], number, withLessons, withClock: !measures, help)),
];

// Each level meets other people: the same few would be lucky or clumsy in all of them.
int FirstSeed(LevelId level) => (measures ? seed + 1000 : seed) + 10_000 * level.Restaurant + 100 * level.Level;

IEnumerable<LevelId> FindLevels()
{
    var (from, to) = ends switch
    {
        [] => (LevelId.First, new LevelId(LastRestaurant, int.MaxValue)),
        [var one] => (one, one),
        _ => (ends[0], ends[1]),
    };
    return PlayedLevel.FindLevels().Where(level => level >= from && level <= to && (!onlyHard || LevelTables.IsHard(level)));
}

void Tell(LevelId level, string name, PlayedLevel[] tries)
{
    var others = fits ? LevelTables.FindOthers(level).Select(other => (Play(level, other.Player), other.Share)).ToArray() : [];
    var result = measures ? LevelTables.Fit(level, tries, PlayLazily(level), others) : Describe(level, tries);
    var who = players.Length > 1 ? $"   {name}" : "";
    Console.WriteLine($"{name}\t{tries.Count(static t => t.IsWon)}\t{tries.Length}\t{result}   {DescribePressure(tries)}{who}");
}

PlayedLevel PlayLazily(LevelId level) => PlayedLevel.Play(level, Habits.All["lazy"], seed, withLessons: false, withClock: false);

static double Median(IEnumerable<double> values) => LevelTables.AtShare(values.Order(), 0.5);

static string Describe(LevelId level, PlayedLevel[] tries)
{
    var reasons = tries.Where(static t => !t.IsWon).GroupBy(static t => t.LostBy).Select(static reason => $"{reason.Key} {reason.Count()}");
    var lost = string.Join(", ", reasons);
    var won = tries.Count(static t => t.IsWon);
    return $"{level,-5} won {won,2} of {tries.Length}   "
        + $"served {tries.Average(static t => t.Served),4:0.0} of {tries.Max(static t => t.Guests),2}   "
        + $"goal {tries.Min(static t => t.Reached),3} to {tries.Max(static t => t.Reached),3} of {tries[0].Goal,3}, "
        + $"after {Median(tries.Select(static t => t.MomentOf(t.Goal))):0%}   "
        + $"{tries.Average(static t => t.Left),3:0} s left   {tries.Average(static t => t.Coins),4:0} coins   "
        + $"busiest minute {tries[0].BusiestMinute}{(lost == "" ? "" : $"   lost by {lost}")}";
}

// "4.5 guests, up to 9, 5 in line   38 taps   8% idle, up to 5.2 s": guests at once, taps a minute, and the time with nothing to do, as a
// share and in one piece.
static string DescribePressure(PlayedLevel[] tries) =>
    $"{tries.Average(static t => t.Pressure.Guests):0.0} guests, up to {tries.Max(static t => t.Pressure.MostGuests)}, "
    + $"{tries.Max(static t => t.Pressure.LongestLine)} in line   "
    + $"{tries.Average(static t => t.Pressure.Taps):0} taps   "
    + $"{tries.Average(static t => t.Pressure.Idle):0%} idle, up to {tries.Max(static t => t.Pressure.LongestCalm):0.0} s";
