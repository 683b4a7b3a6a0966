using System.Linq;
using Engine;
using Game.Boosts;
using Game.Config;
using Game.Events;
using Game.Models;

namespace Tables;

/// <summary>Reads features.tsv, opponents.tsv, opponent-weights.tsv and the tables whose names begin with "events-".</summary>
sealed class EventTables(RewardNames rewards, Mistakes mistakes)
{
    const string League = "league", Race = "race";

    readonly Dictionary<string, CalendarConfigPacket> _calendar = [];

    /// <summary>Reads with which level each feature opens. This must come first, because the other tables refer to it.</summary>
    public CalendarConfigPacket[] ReadCalendar(LevelConfigPacket[] levels)
    {
        var table = Table.Read("features", mistakes);
        table.ExpectUnique("id");
        string[] known =
        [
            .. typeof(CalendarFeatureNames).GetFields().Select(static field => (string)field.GetRawConstantValue()!),
            .. Enum.GetValues<CompetitiveEventKind>().Select(CalendarFeatureNames.Collectable),
            .. Enum.GetNames<BoostTypeEnum>(),
            .. Table.Read("events-contests", mistakes).Rows.Select(static row => row["id"]),
        ];
        foreach (var row in table.Rows)
        {
            if (!known.Contains(row["id"]))
                row.Report($"id: the game has no \"{row["id"]}\"{Nearest.Hint(row["id"], known)}");
            var level = row.Level("opens");
            if (!Array.Exists(levels, l => l.id == level))
                row.Report($"opens: there is no level {level}");
            _calendar.TryAdd(row["id"], new() { id = row["id"], startingLevelId = level, schedule = ReadSchedule(row) });
        }
        foreach (var boost in BoostParameterMap.ForSale)
            if (!_calendar.ContainsKey(boost.ToString()))
                mistakes.Add(table.File, 1, $"there is no line for {boost}, which the game sells");
        return [.. _calendar.Values];
    }

    public EventsPacket ReadEvents()
    {
        var steps = Table.Read("events-steps", mistakes).Rows.ToLookup(row => row["event"]);
        var medals = Table.Read("events-medals", mistakes).Rows;
        for (var i = 0; i < medals.Count; i++)
            if (medals[i].Int("try") != i + 1)
                medals[i].Report($"here stands try {i + 1}, not {medals[i]["try"]}");
        return new()
        {
            battlePass = new()
            {
                startLevel = StartOf("Battlepass"),
                medalsPerLevelRetries = [.. medals.Select(row => row.Int("medals"))],
                levels = ReadSteps(steps["Battlepass"]),
                finalRewards = [.. steps["BattlepassExtra"].SelectMany(row => rewards.ForEvent(row, "golden"))],
            },
            plates = new() { startLevel = StartOf("CollectablePlates"), levels = ReadSteps(steps["CollectablePlates"]) },
            likes = new() { startLevel = StartOf("CollectableLikes"), levels = ReadSteps(steps["CollectableLikes"]) },
        };
    }

    public CompetitiveEventsSequencePacket ReadLeagues() => ReadContests(League);

    public CompetitiveEventsSequencePacket ReadRaces() => ReadContests(Race);

    CompetitiveEventsSequencePacket ReadContests(string set)
    {
        var prizes = ReadSet("events-prizes", set);
        var leagues = ReadSet("opponent-weights", set);
        var contests = ReadSet("events-contests", set);
        for (var i = 0; i < prizes.Length; i++)
            if (prizes[i].Int("place") != i + 1)
                prizes[i].Report($"here stands place {i + 1}, not {prizes[i]["place"]}");
        if (contests.Length == 0)
        {
            mistakes.Add(Table.FileOf("events-contests"), 1,
                $"there is no {set}; without one the game refuses the whole configuration");
        }
        return new()
        {
            victoriesToUpgrade = contests.FirstOrDefault()?.Int("rises_after_won", 1) ?? 0,
            failuresToDowngrade = contests.FirstOrDefault()?.Int("falls_after_lost", 1) ?? 0,
            events = Array.ConvertAll(contests, row =>
            {
                StartOf(row["id"], row);
                return new CompetitiveEventPacket
                {
                    id = row["id"],
                    currency = CompetitiveEventCurrency.EventCurrency1,
                    tournament = new()
                    {
                        collectable = row.Name<CompetitiveEventKind>("counts"),
                        participantsCount = row.Int("participants", 2),
                        pointsTarget = row.Int("points_target", 0, 0),
                        easyMultiplier = row.Int("easy", 1),
                        hardMultiplier = row.Int("hard", 1),
                        levels = Array.ConvertAll(leagues, ReadLeague),
                    },
                    rewards = [.. prizes.Select(p => rewards.ForEvent(p, "rewards").ToList())],
                };
            }),
        };
    }

    static TournamentLevelPacket ReadLeague(Row row) => new()
    {
        difficulty = row.Int("league", int.MinValue),
        opponentWeights = row.Numbers("weights"),
    };

    Row[] ReadSet(string name, string set)
    {
        var rows = Table.Read(name, mistakes).Rows;
        if (set == League)   // the table is read for both sets, but checked only once
            foreach (var row in rows.Where(static row => row["set"] is not (League or Race)))
                row.Report($"set: \"{row["set"]}\" is neither {League} nor {Race}");
        return [.. rows.Where(row => row["set"] == set)];
    }

    public TournamentBotsPacket ReadOpponents()
    {
        var table = Table.Read("opponents", mistakes);
        table.ExpectUnique("id");
        return new()
        {
            traits = [.. table.Rows.Select(row => new TournamentTraitPacket
            {
                difficulty = row.Int("difficulty"),
                id = row["id"],
                sessionsPerDay = new() { min = (int)row.Span("sessions_a_day").From, max = (int)row.Span("sessions_a_day").To },
                sessionDurationMinutes = Span(row, "session_min"),
                sessionIntervalMinutes = Span(row, "interval_min"),
                timePerLevelMinutes = Span(row, "level_min"),
                tablesPerLevel = Span(row, "plates"),
                likesPerLevel = Span(row, "likes"),
                smilesPerLevel = Span(row, "smiles"),
                victoryChance = Span(row, "wins"),
            })],
        };
    }

    static RangeDouble Span(Row row, string column) => row.Span(column) is var (from, to) ? new() { min = from, max = to } : new();

    /// <summary>Reads when an event takes place; null for one that never ends.</summary>
    static CalendarConfigSchedulePacket? ReadSchedule(Row row) => row["schedule"] switch
    {
        "" => null,
        "month" => new() { period = CalendarPeriod.Month },
        "week" => new()
        {
            period = CalendarPeriod.Custom,
            weeks = ReadWeeks(row),
            startDayOfWeek = row.Name<DayOfWeek>("first_day"),
            endDayOfWeek = row.Name<DayOfWeek>("last_day"),
        },
        var other => Wrong(row, other),
    };

    static int[] ReadWeeks(Row row)
    {
        var weeks = Array.ConvertAll(row.Numbers("weeks"), static week => (int)week);
        if (weeks.Length == 0 || !weeks.SequenceEqual(Enumerable.Range(1, 4).Where(weeks.Contains)))
            row.Report($"weeks: some of 1 2 3 4 in this order, not \"{row["weeks"]}\"");
        return weeks;
    }

    static CalendarConfigSchedulePacket? Wrong(Row row, string schedule)
    {
        row.Report($"schedule: \"{schedule}\" is neither week nor month");
        return null;
    }

    EventLevelPacket[] ReadSteps(IEnumerable<Row> rows)
    {
        var steps = new List<EventLevelPacket>();
        foreach (var row in rows)
        {
            if (row.Int("step") != steps.Count + 1)
                row.Report($"here stands step {steps.Count + 1} of {row["event"]}, not {row["step"]}");
            steps.Add(new()
            {
                level = steps.Count + 1,
                events = row.Int("need", 1),
                common = rewards.ForEvent(row, "free"),
                premium = rewards.ForEvent(row, "golden"),
            });
        }
        return [.. steps];
    }

    LevelId StartOf(string feature, Row? row = null)
    {
        if (_calendar.TryGetValue(feature, out var entry))
            return entry.startingLevelId;
        var text = $"features.tsv does not say when {feature} opens";
        if (row != null)
            row.Report(text);
        else
            mistakes.Add(Table.FileOf("features"), 1, text);
        return LevelId.First;
    }
}
