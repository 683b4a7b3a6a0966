using System.Diagnostics;
using System.Globalization;
using System.IO;
using System.Linq;
using Engine;
using Game.Background;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using SVCore;
using Calendar = Engine.Calendar;

namespace Benchmarks.Events;

/// <summary>
/// A season of the league in the real game, visit by visit, for players of three strengths; and what it costs to catch up with the
/// opponents after hours away. How often they come and how much they win is that of the players by whom the game was balanced.
/// </summary>
static class LeagueSeason
{
    const double MinutesPerLevel = 3.4;
    const int LevelsPerHardOne = 8;

    static readonly DateTime _monday = new(2030, 6, 10, 0, 0, 0, DateTimeKind.Utc);

    /// <param name="Visits">When he comes, and for how many minutes.</param>
    sealed record Strength(string Name, double Victories, (double Hour, int Minutes)[] Visits);

    static readonly Strength[] _strengths =
    [
        new("good", 1, [(8, 12), (13, 12), (19.5, 25)]),
        new("average", 0.84, [(19.5, 25)]),
        new("hasty", 0.72, [(18, 12)]),
    ];

    static BattleEventModel Model => CoreHub.Models.Get<BattleEventModel>();

    static BattleEventContext League => CoreHub.ContextManager.Get<BattleEventContext>();

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("restaurant-benchmark-").FullName;
        foreach (var strength in _strengths)
        {
            GameLoop.Reset();
            DataFolders.Player = Path.Combine(folder, strength.Name);
            Preferences.Reload();
            PlaySeason(strength);
        }
        MeasureCatchingUp();
        App.Quit();
        Directory.Delete(folder, recursive: true);
    }

    static void PlaySeason(Strength player)
    {
        Begin();
        var chance = new XorShiftRandom(StringSeed(player.Name));
        var levels = 0;
        Console.WriteLine($"""

            {player.Name}: wins {player.Victories:0%} of the levels

            | visit | levels | points | place | first, fifth and last have |
            | --- | --- | --- | --- | --- |
            """);
        for (var day = 0; day < 3; day++)
            foreach (var (hour, minutes) in player.Visits)
            {
                GoTo(_monday.AddDays(day).AddHours(hour));
                var (count, won) = ((int)(minutes / MinutesPerLevel), 0);
                for (var i = 0; i < count; i++)
                {
                    if (chance.NextDouble() >= player.Victories)
                        continue;
                    won++;
                    Win(++levels % LevelsPerHardOne == 0);
                }
                GoTo(CoreHub.Time.Now.AddMinutes(minutes));
                Tell($"won {won} of {count}");
            }
        var coins = CoreHub.Models.Get<CurrencyModel>();
        var before = Enum.GetValues<CurrencyTypeEnum>().Distinct().ToDictionary(static one => one, coins.GetBalance);
        GoTo(_monday.AddDays(3).AddHours(18));
        Settle();
        var prizes = before.Select(one => (Currency: one.Key, More: coins.GetBalance(one.Key) - one.Value))
            .Where(static one => one.More > 0);
        var prize = string.Join(", ", prizes.Select(static one => $"{one.More} {one.Currency}"));
        var streak = Model.WinStreak.Value;
        Console.WriteLine($"\nThursday 18:00: {(prize == "" ? "no prize" : prize)}; "
            + $"{Math.Abs(streak)} {(streak < 0 ? "lost" : "won")} in a row, league {Model.League.Value}");
    }

    static void Begin()
    {
        Calendar.Start = _monday.AddHours(7);
        GameProgram.StartWithoutLessons();
        while (!StatesManager.IsSettled)
            GameLoop.Play(0.1);
        CoreHub.ContextManager.Get<TutorialContext>().Disable();
        var progress = CoreHub.Models.Get<ProgressModel>();
        progress.SetRestaurantUnlocked(2, true);
        progress.SetLevelCompleted(new(1, 42), true);
        Model.RefreshSeason();
    }

    static void Win(bool isHard)
    {
        var league = Model.Season.Value.Config;
        var level = new LevelResultSummary(isHard ? DifficultyEnum.Hard : DifficultyEnum.Easy, Plates: 13, Likes: 40, Smiles: 8);
        var points = CompetitivePointsRule.GetPoints(level, league.Collectable, league.EasyMultiplier, league.HardMultiplier);
        Model.AddPendingPoints((int)points, CoreHub.Time.Now, GenericOperationSource.LevelCompleted);
    }

    /// <summary>The player is in the menu again at that time.</summary>
    static void GoTo(DateTime time)
    {
        Calendar.Start += time - Calendar.UtcNow;
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(CoreHub.Models.Get<ProgressModel>().Current.Value));
        CoreHub.States.Get<MainMenuState>().Restart();
        CoreHub.States.SwitchToMainMenu();
        GameLoop.Play(3);
        Model.TakePendingPoints();
        GameLoop.Play(0.1);
    }

    static void Tell(string levels)
    {
        var rating = League.Rating;
        var place = League.PlayerIndex.Value + 1;
        var others = $"{rating[0].Score.Points}, {rating[Math.Min(4, rating.Count - 1)].Score.Points}, {rating[^1].Score.Points}";
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"| {CoreHub.Time.Now:ddd HH:mm} | {levels} | {Model.Points.Value} | {place} | {others} |"));
    }

    /// <summary>Goes through what the season's end has to show.</summary>
    static void Settle()
    {
        for (var i = 0; i < 60 && (Model.HasPoints() || CoreHub.States.Current is not MainMenuState); i++)
        {
            GameLoop.Play(0.5);
            if (!CoreHub.States.IsBusy && CoreHub.States.Current is RewardState or BattleEventFailedState)
                CoreHub.States.GoBack();
        }
    }

    static void MeasureCatchingUp()
    {
        const int runs = 2000;
        var config = AppServicesHost.GameConfig.Value!;
        var league = config.BattleEventsConfig!.Events.Values.First();
        var names = CoreHub.ContextManager.Get<DatabasesContext>().TournamentOpponentViewsDB;
        var simulator = new TournamentSeasonSimulator(1, config.TournamentBots!, names);
        var settings = new EventBotProfile
        {
            ParticipantsCount = league.ParticipantsCount,
            Collectable = league.Collectable,
            Duration = TimeSpan.FromDays(3),
            EasyMultiplier = 1,
            HardMultiplier = 2,
            OpponentWeights = config.BattleEventsConfig.GetOpponentWeights(league.Id, 0),
            BotNameFilter = "Battle",
        };
        simulator.Initialize(settings);
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < runs; i++)
            simulator.Advance(TimeSpan.FromHours(i * 31 % 72));
        var cost = string.Create(CultureInfo.InvariantCulture, $"{watch.Elapsed.TotalMilliseconds / runs:0.0000} ms");
        Console.WriteLine($"\nTo catch up with {league.ParticipantsCount - 1} opponents takes {cost}, however long the player was away.");
    }

    static uint StringSeed(string name) => (uint)StringHash.Compute(name);
}
