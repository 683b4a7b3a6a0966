using System.Linq;
using Game.Clients;
using Game.Config;
using Game.Models;
using Game.World.Contexts;

namespace Tables;

/// <summary>Reads the levels of each restaurant from levels-N.tsv, and their guests from sequences-N.tsv.</summary>
sealed class LevelTables(GuestTables guests, ItemTable items, LowestPay pay, Mistakes mistakes)
{
    const string Nobody = "";
    const int ShortestVisit = 15;   // seconds from the street to the bill

    /// <summary>The columns with the chances that a guest wants something besides his orders.</summary>
    static readonly string[] _services = ["predish", "vending", "photo", "toilet", "heater", "buffet"];

    /// <summary>The highest goal in money that the build accepts for a level.</summary>
    public static int MostBucks(LevelId id)
    {
        var mistakes = new Mistakes();   // nobody reads them here, because the build tells them
        var items = new ItemTable(mistakes);
        var guests = new GuestTables(items, mistakes);
        var levels = new LevelTables(guests, items, new(items, new(items, mistakes)), mistakes);
        return levels.LowestPayOf(id, Table.Read($"sequences-{id.Restaurant}", mistakes).Rows.Where(row => row["level"] == $"{id}"));
    }

    int LowestPayOf(LevelId id, IEnumerable<Row> sequence) =>
        sequence.Sum(guest => guests.Find(guest["trait"]) is { } kind ? pay.Of(kind, id) : 0);

    public LevelConfigPacket[] Read(int restaurants) => [.. Enumerable.Range(1, restaurants).SelectMany(ReadRestaurant)];

    List<LevelConfigPacket> ReadRestaurant(int restaurant)
    {
        var sequences = Table.Read($"sequences-{restaurant}", mistakes).Rows.ToLookup(row => row["level"]);
        var levels = new List<LevelConfigPacket>();
        var names = new HashSet<string>();
        foreach (var row in Table.Read($"levels-{restaurant}", mistakes).Rows)
        {
            var id = row.Level("id");
            if (id != new LevelId(restaurant, levels.Count + 1))
                row.Report($"here stands level {new LevelId(restaurant, levels.Count + 1)}, not {id}");
            names.Add(row["id"]);
            levels.Add(new() { id = id, variants = [ReadLevel(row, id, [.. sequences[row["id"]]])] });
        }
        foreach (var stray in sequences.Where(s => !names.Contains(s.Key)))
            stray.First().Report($"there is no level {stray.Key}");
        return levels;
    }

    LevelVariantConfigPacket ReadLevel(Row row, LevelId id, Row[] sequence)
    {
        var level = new LevelVariantConfigPacket
        {
            version = 1,
            duration = row.Int("duration", 1),
            difficulty = row.Name<DifficultyEnum>("difficulty"),
            target = new() { target = row.Name<LevelTargetConfig.Targets>("target"), amount = row.Int("amount", 1) },
            constraints = row.Names<LevelConstraintConfig.Constraints>("constraints"),
        };
        if (sequence.Length == 0)
            row.Report("nobody comes to this level");
        if (row.Int("guests") != sequence.Length)
            row.Report($"{row["guests"]} guests are announced, but {sequence.Length} come");
        CheckKind(row, level.target.target);
        CheckGoal(row, id, level, Array.FindAll(sequence, guest => ComesInTime(guest, level.duration)));
        // Guests of a kind take its looks in turn, so that nobody meets his double. Each level begins with another look.
        var turns = new Dictionary<string, int>();
        level.clients = [.. sequence.Select((guest, i) => ReadGuest(guest, i > 0 ? sequence[i - 1] : null, id, level.duration, turns))];
        return level;
    }

    static bool ComesInTime(Row guest, long duration) => int.TryParse(guest["to_s"], out var comes) && comes + ShortestVisit <= duration;

    /// <summary>Reports a goal that was added to the game and forgotten where levels count it and show it.</summary>
    static void CheckKind(Row row, LevelTargetConfig.Targets target)
    {
        if (LevelTargetFactory.Get(target, 1) == null)
            row.Report($"target: nothing counts {target}, so the level has no goal; LevelTargetFactory says what counts each");
        if (target != LevelTargetConfig.Targets.Bucks && target.ConvertToParticleTarget() == ParticleTarget.Coins)
            row.Report($"target: {target} takes the player's wallet away; LevelTargetConfigEnumHelpers says what flies to each");
    }

    /// <summary>Reports a goal that cannot be reached, because the player would never see another level.</summary>
    /// <param name="served">The guests who can be served before the time is over.</param>
    void CheckGoal(Row row, LevelId id, LevelVariantConfigPacket level, Row[] served)
    {
        var target = level.target!.target;
        var amount = level.target.amount;
        var most = served.Length;
        var because = $"{served.Length} guests come in time";
        switch (target)
        {
            case LevelTargetConfig.Targets.Bucks:
                most = LowestPayOf(id, served);
                because = $"with the first equipment all guests together may pay only {most}";
                break;
            case LevelTargetConfig.Targets.Likes:
                most = served.Sum(MostLikes);
                because = $"all guests together give {most} at most";
                break;
        }
        if (amount > most)
            row.Report($"{amount} {target} are wanted, but {because}; tests/Players finds a goal with --fit");
    }

    /// <summary>The most likes that a guest can give: one each for the table, for the bill, and for all that he orders or uses.</summary>
    int MostLikes(Row guest)
    {
        var orders = guests.Find(guest["trait"])?.MostOrders ?? 0;
        var services = _services.Count(service => guest[service] is not ("" or "0"));
        return 2 + orders + services;
    }

    LevelClientConfigPacket ReadGuest(Row row, Row? previous, LevelId id, long duration, Dictionary<string, int> turns)
    {
        var name = Nobody;
        var isGrouped = row.Has("grouped");
        if (guests.Find(row["trait"]) is not { } kind)
            row.Report($"there is no trait \"{row["trait"]}\"{guests.Hint(row["trait"])}");
        else if (kind.Traits.Count > 0)   // a kind without any look is reported by its own table
        {
            var turn = turns.GetValueOrDefault(row["trait"], id.Level);
            if (isGrouped && row["trait"] == previous?["trait"])   // a couple shares a trait, whose two looks belong together
                turn--;
            else
                turns[row["trait"]] = turn + 1;
            name = kind.Traits[turn % kind.Traits.Count];
            CheckOrders(row, kind, id);
        }
        var time = row.Range("from_s", "to_s");
        if (time.max > duration)
            row.Report($"who comes after {time.max} seconds finds a level that lasted {duration}");
        return new()
        {
            name = name,
            timeToArrive = new() { grouped = isGrouped, time = time },
            preDishChance = Chance("predish"),
            vendingChance = Chance("vending"),
            photoChance = Chance("photo"),
            toiletChance = Chance("toilet"),
            heaterChance = Chance("heater"),
            buffetChance = Chance("buffet"),
        };

        int Chance(string column)
        {
            var percent = row.Int(column);
            if (percent > 100)
                row.Report($"{column}: {percent} is more than 100 percent");
            return percent;
        }
    }

    void CheckOrders(Row row, GuestTables.Kind kind, LevelId id)
    {
        if (kind.MostOrders == 0)
            return;
        var orders = kind.Orders.GetValueOrDefault(id.Restaurant) ?? [];
        if (orders.Count < kind.MostOrders)
        {
            row.Report($"{row["trait"]} orders up to {kind.MostOrders} times, and each order needs a line in trait-orders.tsv; "
                + $"restaurant {id.Restaurant} has {orders.Count}");
        }
        else if (!orders.Exists(o => items.IsServed(o.Order.code1, id) && items.IsServed(o.Order.code2, id)))
            row.Report($"nothing that {row["trait"]} orders is served at level {id}");
    }
}
