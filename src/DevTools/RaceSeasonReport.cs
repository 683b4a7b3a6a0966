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
/// Lets three players made of code race in the real game, and tells their first race visit by visit, and how twenty races end. Start it
/// with --headless --open race/season.
/// </summary>
sealed class RaceSeasonReport
{
    const int Races = 20;

    static readonly DateTime _firstRace = new(2030, 6, 7, 0, 0, 0, DateTimeKind.Utc);   // a Friday
    static readonly TimeSpan _timePerLevel = TimeSpan.FromMinutes(4);

    static readonly Player[] _players =
    [
        new("looks in once a day", [19], 3, 0.6),
        new("plays after lunch and in the evening", [13, 20], 4, 0.75),
        new("plays three times a day, and well", [9, 14, 21], 6, 0.9),
    ];

    readonly RaceEventModel _model = CoreHub.Models.Get<RaceEventModel>();
    readonly RaceEventContext _race = CoreHub.ContextManager.Get<RaceEventContext>();
    readonly System.Random _chance = new(1);
    LevelId _level;

    /// <param name="Hours">The hours of the day at which he comes.</param>
    sealed record Player(string Name, int[] Hours, int LevelsPerVisit, double WinRate);

    [DrawnAs("race/season")]
    static void Show() => RunAsync().Forget();

    static async Task RunAsync()
    {
        GameProgram.StartWithoutLessons();   // comes to the menu, which has the race
        await Wait.Until(static () => StatesManager.IsSettled);
        CoreHub.States.Get<StartState>().GameFeatures.Lock(typeof(RaceSeasonReport), GameFeature.UIAutoWindows);
        FastForward.To(new(2, 2));
        foreach (var player in _players)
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
        Console.WriteLine($"{Races} races: first {Count(1)}, second {Count(2)}, third {Count(3)}, without a prize {Count(0)}");

        int Count(int place) => places.Count(p => p == place);
    }

    /// <returns>The place that was paid, or 0.</returns>
    async Task<int> RaceAsync(Player player, DateTime friday, bool isTold)
    {
        var visits = Enumerable.Range(0, 3).SelectMany(day => player.Hours.Select(hour => friday.AddDays(day).AddHours(hour)));
        foreach (var visit in visits)
        {
            await ComeAt(visit);
            _race.StartRace();
            var won = 0;
            for (var level = 1; level <= player.LevelsPerVisit; level++)
                if (_chance.NextDouble() < player.WinRate)
                {
                    won++;
                    Win(visit + level * _timePerLevel);
                }
            await ComeAt(visit + player.LevelsPerVisit * _timePerLevel);
            _model.ApplyPendingPoints();
            await Settle();
            var isOver = _race.Stage.Value == RaceStageEnum.JustComplete;
            var place = _race.PlayerIndex.Value + 1;
            if (isTold)
                TellVisit(visit, won, place, isOver ? DescribeEnd(place) : "");
            if (!isOver)
                continue;
            var prize = _race.IsRewardWon ? place : 0;
            _race.FinishRace();
            return prize;
        }
        return 0;
    }

    void TellVisit(DateTime visit, int won, int place, string end)
    {
        var rivals = _race.Rating.Where(static one => one is not CompetitorEntry).Select(static one => $"{one.Name} {one.Score.Points}");
        Console.WriteLine(FormattableString.Invariant(
            $"{visit:ddd HH:mm}  {won,3}  {_model.Points.Value,6}  {place,5}  {string.Join(" ", rivals),-42} {end}"));
    }

    string DescribeEnd(int place)
    {
        if (!_race.IsRewardWon)
            return "lost";
        return "prize: " + string.Join(", ", _race.GetRewards(place - 1).Select(static r => $"{r.AmountText} {r.Reward?.Alias}"));
    }

    void Win(DateTime time)
    {
        var levels = CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB;
        var race = _model.Season.Value.Config;
        var result = new LevelResultSummary(levels.GetByNumber(_level)?.Difficulty ?? DifficultyEnum.Easy, 0, 0, 0);
        var points = (int)CompetitivePointsRule.GetPoints(result, race.Collectable, race.EasyMultiplier, race.HardMultiplier);
        _model.AddPendingPoints(points, time, GenericOperationSource.LevelCompleted);
        _level = levels.GetNextNumber(_level);
    }

    async Task ComeAt(DateTime time)
    {
        Calendar.Start += time - CoreHub.Time.Now;
        _race.RefreshData();
        await Settle();
    }

    /// <summary>Lets some frames pass, for the game draws its conclusions at the end of a frame.</summary>
    static async Task Settle()
    {
        for (var i = 0; i < 3; i++)
            await Wait.NextFrame();
    }
}
