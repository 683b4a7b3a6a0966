using Game.Config;
using Game.Events;
using Game.Models;
using Game.Startup;

namespace Game.Tests.Events;

public sealed class CompetitiveEventsTests : GameTest
{
    static readonly DateTime _origin = new(2021, 6, 1);

    static CalendarEventsConfig Calendar(params (string Id, LevelId Opens)[] events)
    {
        var calendar = new CalendarEventsConfig();
        calendar.ApplyGameConfig(new() { CalendarConfigPacket = Array.ConvertAll(events, one => new CalendarConfigPacket { id = one.Id, startingLevelId = one.Opens }) });
        return calendar;
    }

    static CompetitiveEventsSequence Set(string[] ids, params int[] leagues) => GameConfigExtenstion.GetEvent(new()
    {
        events = Array.ConvertAll(ids, id => new CompetitiveEventPacket
        {
            id = id,
            tournament = new()
            {
                collectable = CompetitiveEventKind.Smiles,
                hardMultiplier = 5,
                levels = Array.ConvertAll(leagues, league => new TournamentLevelPacket { difficulty = league, opponentWeights = [league] }),
            },
            rewards = [[], []],
        }),
    });

    [Fact]
    public void The_first_event_runs_that_is_open_and_in_the_calendar()
    {
        var set = Set(["Unlisted", "Late", "Zoo", "Ant"]);
        var calendar = Calendar(("Ant", new(1, 6)), ("Zoo", new(1, 5)), ("Late", new(2, 1)));
        Assert.Equal(["", "Zoo", "Zoo", "Late"], Array.ConvertAll([new(1, 4), new(1, 5), new(1, 12), new(2, 1)], (LevelId level) =>
        {
            set.TryFindActiveEvent(_origin, _origin, level, 0, calendar, out var found);
            return found.Id;
        }));
    }

    [Theory]
    [InlineData(2, 1)]
    [InlineData(5, 3)]
    [InlineData(-1, 0)]
    public void A_league_without_own_opponents_has_those_of_the_next_one_towards_the_first(int league, double expected)
    {
        var set = Set(["Fair"], 0, 1, 3);
        Assert.Equal([expected], set.GetOpponentWeights("Fair", league));
        Assert.Equal((0, 3), (set.MinDifficulty, set.MaxDifficulty));
    }

    [Fact]
    public void A_handle_answers_for_its_event_and_a_lost_event_gives_nothing()
    {
        var (set, calendar) = (Set(["Fair"], 1), Calendar(("Fair", new(1, 1))));
        Assert.True(set.TryGetEventHandle("Fair", 1, calendar, out var fair));
        Assert.Equal((5, 2, CompetitiveEventKind.Smiles), (fair.HardMultiplier, fair.RewardRanksCount, fair.Collectable));
        Assert.Equal((true, true, false), (fair.GetRankRewards(1) != null, fair.GetRankRewards(2) == null, fair.GetRankRewards(-1) != null));
        Assert.Empty(Set([]).GetOpponentWeights("Fair", 1));
        var lost = new CalendarEventHandle("Moon", 1, set, null);
        Assert.Equal((1, 1, 0, 0), (lost.EasyMultiplier, lost.HardMultiplier, lost.PointsTarget, lost.RewardRanksCount));
        Assert.Equal((0, -1, ""), (default(CalendarEventHandle).HardMultiplier, default(CalendarEventHandle).PointsTarget, default(CalendarEventHandle).Id));
        Assert.Equal(fair, new("Fair", 1, set, null));
        Assert.NotEqual(fair, new("Fair", 2, set, fair.Config));
    }
}
