using System.Linq;
using Game.Events;

namespace Game.Tests.Events;

public sealed class SeasonSimulationTests : GameTest
{
    static readonly TimeSpan _hour = TimeSpan.FromHours(1);

    /// <summary>Plays twice a day for half an hour, wins every other of three levels an hour and a half.</summary>
    static TournamentBotProfile Profile(string id, double victories = 0.5) => new()
    {
        Id = id,
        SessionsPerDay = new(2),
        SessionDurationMinutes = new(30),
        SessionIntervalMinutes = new(100, 300),
        TimePerLevelMinutes = new(10),
        VictoryChance = new(victories),
        SmilesPerLevel = new(5),
    };

    static TournamentSeasonSimulator Simulator(uint seed = 77, double victories = 0.5) => new(seed,
        new(Enumerable.Range(0, 3).ToDictionary(static difficulty => difficulty, difficulty => (TournamentBotProfile[])[Profile($"Race{difficulty}"), Profile($"Battle{difficulty}", victories), Profile($"Battle{difficulty}b")])),
        new() { Views = [.. Enumerable.Range(0, 50).Select(static i => new TournamentOpponentViewsDB.View { Name = $"Guest{i}" })] });

    static EventBotProfile League(int participants = 10, int season = 3, params double[] weights) => new()
    {
        SeasonNumber = season,
        ParticipantsCount = participants,
        HeadStartCap = 2,
        Collectable = CompetitiveEventKind.Smiles,
        Duration = TimeSpan.FromDays(7),
        OpponentWeights = weights is [] ? [1, 1, 1] : weights,
        BotNameFilter = "Battle",
    };

    static EventBotProfile Race(int target = 8) => new()
    {
        SeasonNumber = 3,
        ParticipantsCount = 5,
        PointsTarget = target,
        Collectable = CompetitiveEventKind.Victories,
        EasyMultiplier = 1,
        HardMultiplier = 2,
        Duration = TimeSpan.MaxValue,
        PrizePlaces = 3,
        OpponentWeights = [1],
        BotNameFilter = "Race",
    };

    [Fact]
    public void Chance_is_the_same_on_every_computer()
    {
        Assert.Equal(1099313834, StringHash.Compute("abc"));
        Assert.Equal(new XorShiftRandom(548787455).NextDouble(), new XorShiftRandom(0).NextDouble());
        var random = new XorShiftRandom(1);
        // Reckoned by hand: 88675123 ^ 88675123 >> 19 ^ 2049 ^ 2049 >> 8.
        Assert.Equal((88675123u ^ 169u ^ 2049u ^ 8u) / 4294967295.0, random.NextDouble());
        Assert.All(Enumerable.Range(0, 1000), _ => Assert.InRange(random.NextInt(3, 6), 3, 4));
    }

    [Theory]
    [InlineData(20, "7 6 6", "1 1 1")]
    [InlineData(11, "0 7 3", "0 2 1")]
    [InlineData(11, "0 0 0", "0 0 0")]
    public void Opponents_are_as_difficult_as_the_league_says(int participants, string counts, string weights)
    {
        var simulator = Simulator();
        simulator.SetDebugMode(true);
        simulator.Initialize(League(participants, 3, [.. weights.Split(' ').Select(double.Parse)]));
        Assert.Equal(counts, string.Join(" ", Enumerable.Range(0, 3).Select(difficulty => simulator.Rating.Count(one => one.Name.StartsWith($"Battle{difficulty}")))));
    }

    [Fact]
    public void The_same_player_meets_the_same_opponents_and_hours_away_change_nothing()
    {
        var (watched, left, other) = (Simulator(), Simulator(), Simulator(seed: 78));
        foreach (var simulator in (TournamentSeasonSimulator[])[watched, left, other])
            simulator.Initialize(League());
        for (var time = TimeSpan.Zero; time <= 100 * _hour; time += TimeSpan.FromMinutes(7))
            watched.Advance(time);
        foreach (var simulator in (TournamentSeasonSimulator[])[watched, left, other])
            simulator.Advance(100 * _hour);
        Assert.Equal(left.GetRatingText(), watched.GetRatingText());
        Assert.NotEqual(left.GetRatingText(), other.GetRatingText());
        Assert.Equal(left.Rating.Select(static one => one.Score.Points).OrderDescending(), left.Rating.Select(static one => one.Score.Points));
        watched.Advance(5 * _hour);      // the clock was set back
        watched.Advance(100 * _hour);
        Assert.Equal(left.GetRatingText(), watched.GetRatingText());
    }

    [Fact]
    public void An_opponent_earns_what_his_sessions_bring()
    {
        var opponent = new TournamentOpponent(2, "Ole", 5, null, Profile("Battle0"), League());
        opponent.Initialize();
        var points = Enumerable.Range(0, 24 * 7).Select(hour => opponent.ScoreAt(hour * _hour).Points).ToArray();
        Assert.Equal(points.Order(), points);
        Assert.InRange(points[24], 15, 15 + 2 + 5);           // an hour: six levels, three victories, five smiles each; perhaps the next session has begun
        Assert.InRange(points[^1], 6 * 15, 7 * 15 + 2);
        opponent.Update(TimeSpan.FromDays(2));
        Assert.Equal(opponent.ScoreAt(TimeSpan.FromDays(2)), opponent.Score);
    }

    [Fact]
    public void The_player_stands_above_those_who_have_as_many_points()
    {
        var simulator = Simulator();
        simulator.SetPlayerScore(new(1, default));   // before there is a season
        simulator.Initialize(League());
        simulator.Advance(100 * _hour);
        var third = simulator.Rating[2].Score;
        simulator.SetPlayerScore(third with { Time = 99 * _hour });
        Assert.Equal(simulator.Rating.TakeWhile(one => one.Score.Points > third.Points).Count(), simulator.PlayerIndex.Value);
        simulator.Advance(100 * _hour);
        Assert.IsType<CompetitorEntry>(simulator.Rating[simulator.PlayerIndex.Value]);
        Assert.Equal(third.Points, simulator.Rating[simulator.PlayerIndex.Value].Score.Points);
    }

    [Fact]
    public void A_race_stands_still_when_its_prizes_are_taken()
    {
        var simulator = Simulator();
        simulator.Initialize(Race());
        simulator.Advance(TimeSpan.FromDays(400));
        Assert.Equal([8, 8, 8], simulator.Rating.Take(3).Select(static one => one.Score.Points));
        Assert.Equal(simulator.Rating.Take(3).OrderBy(static one => one.Score.Time), simulator.Rating.Take(3));
        Assert.InRange(simulator.PlayerIndex.Value, 3, 4);

        // He comes in before everybody: the others are seen where the second of them was when he came in.
        simulator.SetPlayerScore(new(8, _hour));
        simulator.Advance(TimeSpan.FromDays(400));
        Assert.Equal((0, 3), (simulator.PlayerIndex.Value, simulator.Rating.Count(static one => one.Score.Points == 8)));
    }

    [Fact]
    public void Who_never_wins_never_finishes()
    {
        var loser = new TournamentOpponent(2, "Ole", 5, null, Profile("Race0", victories: 0), Race());
        loser.Initialize();
        loser.Update(TimeSpan.FromDays(1000));
        Assert.Equal((TimeSpan.MaxValue, 0), (loser.FinishTime, loser.Score.Points));
    }

    [Fact]
    public void A_racer_has_the_target_when_he_finishes_and_not_before()
    {
        for (var seed = 1u; seed < 200; seed++)
        {
            var racer = new TournamentOpponent(2, "Ole", seed * 7919, null, Profile("Race0"), Race());
            racer.Initialize();
            racer.Update(racer.FinishTime);
            Assert.Equal((8, racer.FinishTime), (racer.Score.Points, racer.Score.Time));
            racer.Update(racer.FinishTime - 25 * _hour);
            Assert.InRange(racer.Score.Points, 0, 7);
        }
    }
}
