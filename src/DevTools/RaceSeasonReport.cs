using System.Linq;
using Engine;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Startup;
using SVCore;

namespace DevTools;

/// <summary>
/// Lets three players made of code race in the real game, and tells their first race visit by visit, and how twenty of them end. Start it
/// with --headless --open race/season.
/// </summary>
sealed class RaceSeasonReport
{
    const int Races = 20;

    static readonly DateTime _firstRace = new(2030, 6, 7, 0, 0, 0, DateTimeKind.Utc);   // a Friday
    static readonly TimeSpan _minutesPerLevel = TimeSpan.FromMinutes(4);

    readonly RaceEventModel _model = CoreHub.Models.Get<RaceEventModel>();
    readonly RaceEventContext _race = CoreHub.ContextManager.Get<RaceEventContext>();
    readonly System.Random _chance = new(1);
    LevelId _level;

    /// <param name="Hours">Of the day, at which he comes.</param>
    sealed record Player(string Name, int[] Hours, int LevelsPerVisit, double WinRate);

    [DrawnAs("race/season")]
    static void Show() => RunAsync().Forget();

    static async Task RunAsync()
    {
        GameProgram.Start();
        await Wait.Until(static () => StatesManager.IsSettled);
        CoreHub.States.Get<StartState>().GameFeatures.Lock(typeof(RaceSeasonReport), GameFeature.UIAutoWindows);
        FastForward.To(new(2, 2));
        foreach (var player in (Player[])
                 [new("looks in once a day", [19], 3, 0.6), new("plays after lunch and in the evening", [13, 20], 4, 0.75), new("plays three times a day, and well", [9, 14, 21], 6, 0.9)])
            await new RaceSeasonReport().TellAsync(player);
        App.Quit();
    }

    async Task TellAsync(Player player)
    {
        CoreHub.ContextManager.Get<StorageContext>().Get<RaceEventData>().ResetToDefaults();
        _level = new(2, 2);
        Console.WriteLine($"\n{player.Name}: {player.LevelsPerVisit} levels a visit, wins {player.WinRate:P0}");
        Console.WriteLine("visit      won  points  place  the others                     then");
        var places = new List<int>();
        for (var week = 0; week < Races; week++)
            places.Add(await RaceAsync(player, _firstRace.AddDays(7 * week), isTold: week == 0));
        Console.WriteLine($"{Races} races: first {places.Count(static p => p == 1)}, second {places.Count(static p => p == 2)}, third {places.Count(static p => p == 3)}, without a prize {places.Count(static p => p == 0)}");
    }

    /// <returns>The place that was paid, or 0.</returns>
    async Task<int> RaceAsync(Player player, DateTime friday, bool isTold)
    {
        foreach (var visit in Enumerable.Range(0, 3).SelectMany(day => player.Hours.Select(hour => friday.AddDays(day).AddHours(hour))))
        {
            await ComeAt(visit);
            _race.StartRace();
            var won = 0;
            for (var level = 1; level <= player.LevelsPerVisit; level++)
                if (_chance.NextDouble() < player.WinRate)
                {
                    won++;
                    Win(visit + level * _minutesPerLevel);
                }
            await ComeAt(visit + player.LevelsPerVisit * _minutesPerLevel);
            _model.ApplyPendingPoints();
            await Settle();
            var (isOver, isWon, place) = (_race.Stage.Value == RaceStageEnum.JustComplete, _race.IsRewardWon, _race.PlayerIndex.Value + 1);
            if (isTold)
            {
                var others = string.Join(" ", _race.Rating.Where(static one => one is not CompetitorEntry).Select(static one => $"{one.Name} {one.Score.Points}"));
                Console.WriteLine(FormattableString.Invariant(
                    $"{visit:ddd HH:mm}  {won,3}  {_model.Points.Value,6}  {place,5}  {others,-42} {(!isOver ? "" : isWon ? "prize: " + string.Join(", ", _race.GetRewards(place - 1).Select(static r => $"{r.AmountText} {r.Reward?.Alias}")) : "lost")}"));
            }
            if (!isOver)
                continue;
            _race.FinishRace();
            return isWon ? place : 0;
        }
        return 0;
    }

    void Win(DateTime time)
    {
        var levels = CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB;
        var race = _model.Season.Value.Config;
        var result = new LevelResultSummary(levels.GetByNumber(_level)?.Difficulty ?? DifficultyEnum.Easy, 0, 0, 0);
        _model.AddPendingPoints((int)CompetitivePointsRule.GetPoints(result, race.Collectable, race.EasyMultiplier, race.HardMultiplier), time, GenericOperationSource.LevelCompleted);
        _level = levels.GetNextNumber(_level);
    }

    async Task ComeAt(DateTime time)
    {
        Calendar.Start += time - CoreHub.Time.Now;
        _race.RefreshData();
        await Settle();
    }

    /// <summary>What follows from changes is reckoned at the end of a frame.</summary>
    static async Task Settle()
    {
        for (var i = 0; i < 3; i++)
            await Wait.NextFrame();
    }
}
