using System.Linq;
using Game.Config;
using Game.Equipment;

namespace Tables;

/// <summary>
/// The table equipment.tsv, which has all upgrades with their levels. An upgrade makes several things better at once, with the same numbers
/// for all of them; each thing takes the numbers that it has.
/// </summary>
sealed class EquipmentTable
{
    /// <summary>The columns with the numbers of a level.</summary>
    static readonly (string Column, EquipmentParameter Parameter)[] _parameters =
    [
        ("price", EquipmentParameter.Price),
        ("patience_s", EquipmentParameter.Patience),
        ("period_s", EquipmentParameter.Production),
        ("clean_s", EquipmentParameter.CleanDuration),
        ("slots", EquipmentParameter.Slots),
        ("seats", EquipmentParameter.Slots),
        ("table_tip", EquipmentParameter.AssignationPrice),
        ("stain_s", EquipmentParameter.StainDelay),
        ("uses_till_dirty", EquipmentParameter.DirtyCount),
        ("pay_tip", EquipmentParameter.Tips),
        ("burn_s", EquipmentParameter.WorkDuration),
    ];

    public sealed record Level(Row Row, int Lock, int Recommended, int Soft, int Points, int Delivery, Look Look, double[] Values);

    /// <summary>What a level looks like.</summary>
    /// <param name="Repainting">
    /// 0 for a new picture. One that comes again is painted anew: 1 for the first time that this happens to the upgrade, and so on.
    /// </param>
    public readonly record struct Look(int Picture, int Repainting)
    {
        public static readonly Look First = new(1, 0);
    }

    /// <param name="Opens">The level with which the thing opens, if it is another one than for the rest of the upgrade.</param>
    public sealed record Target(string Code, int? Opens)
    {
        public bool IsItem => Enum.TryParse<ItemCode>(Code, out _) && !Enum.TryParse<EquipmentType>(Code, out _);
    }

    public sealed record Upgrade(
        Row Row, int Restaurant, string Name, string Id, Target[] Targets, EquipmentParameter[] Parameters, Level[] Levels)
    {
        public int LockOf(Target target, int level) => level == 0 ? target.Opens ?? Levels[0].Lock : Levels[level].Lock;
    }

    public EquipmentTable(ItemTable items, Mistakes mistakes)
    {
        var table = Table.Read("equipment", mistakes);
        table.ExpectUnique("restaurant", "upgrade", "level");
        var rowsByUpgrade = table.Rows.GroupBy(row => (row["restaurant"], row["upgrade"]));
        Upgrades = [.. rowsByUpgrade.Select(rows => ReadUpgrade([.. rows], items))];
        foreach (var sameId in Upgrades.GroupBy(upgrade => upgrade.Id))
        {
            var last = sameId.Last();
            if (sameId.Key == "")
                last.Row.Report($"id: {last.Name} needs one, by which saves know it: 32 digits that nothing else has");
            else if (sameId.Count() > 1)
                last.Row.Report("another upgrade has this id");
        }
    }

    public IReadOnlyList<Upgrade> Upgrades { get; }

    public (Upgrade Upgrade, Target Target)? Find(int restaurant, string code)
    {
        foreach (var upgrade in Upgrades)
            if (upgrade.Restaurant == restaurant && Array.Find(upgrade.Targets, t => t.Code == code) is { } target)
                return (upgrade, target);
        return null;
    }

    /// <summary>Puts all numbers into the document too, where a server can replace them by others.</summary>
    public EquipmentPatchPacket ToPacket(int restaurants) => new()
    {
        restaurants = [.. Enumerable.Range(1, restaurants).Select(restaurant => new RestaurantEquipmentPatchPacket
        {
            restaurantId = restaurant,
            items = [.. Upgrades.Where(u => u.Restaurant == restaurant).SelectMany(ToPackets)],
        })],
    };

    /// <summary>
    /// Makes the entries of an upgrade. An entry has one lock for all its targets, so targets that open at different levels get entries of
    /// their own.
    /// </summary>
    static IEnumerable<EquipmentItemPatchPacket> ToPackets(Upgrade upgrade) =>
        upgrade.Targets.GroupBy(target => upgrade.LockOf(target, 0)).Select(targets => ToPacket(upgrade, [.. targets]));

    static EquipmentItemPatchPacket ToPacket(Upgrade upgrade, Target[] targets) => new()
    {
        description = upgrade.Name,
        targets = Array.ConvertAll(targets, static target => target.Code),
        parameters = upgrade.Parameters,
        levels = [.. upgrade.Levels.Select((level, index) => new EquipmentItemLevelPatchPacket
        {
            upgradeCoins = level.Points,
            soft = level.Soft,
            delivery = level.Delivery,
            levelLock = upgrade.LockOf(targets[0], index),
            recommendedLevel = level.Recommended,
            parameterValue = level.Values,
        })],
    };

    static Upgrade ReadUpgrade(Row[] rows, ItemTable items)
    {
        var first = rows[0];
        var restaurant = first.Int("restaurant", 1);
        var used = _parameters.Where(p => Array.Exists(rows, row => row.Has(p.Column))).ToArray();
        for (var i = 0; i < rows.Length; i++)
        {
            if (rows[i].Int("level") != i)
                rows[i].Report($"here stands level {i} of {rows[i]["upgrade"]}, not {rows[i]["level"]}");
            foreach (var column in (string[])["id", "targets", "mode"])
                if (rows[i][column] != first[column])
                    rows[i].Report($"{column} differs from that of level 0");
            rows[i].ExpectWork("period_s", isNeeded: first["mode"] is "Auto" or "Manual");
            rows[i].ExpectWork("slots", isNeeded: first["mode"] == "Auto");
            rows[i].ExpectWork("seats");
            rows[i].ExpectWork("clean_s");
            if (i > 0 && rows[i].Int("level_lock") < rows[i - 1].Int("level_lock"))
                rows[i].Report("it can be bought before the level below it");
        }
        var targets = Array.ConvertAll(first.Words("targets"), word => ReadTarget(first, word, restaurant, items));
        var known = new HashSet<int>();
        var repaintings = 0;
        var levels = Array.ConvertAll(rows, row => new Level(row,
            Lock: row.Int("level_lock", 1),
            Recommended: row.Int("recommended", 1),
            Soft: row.Int("soft"),
            Points: row.Int("points"),
            Delivery: row.Int("delivery_s"),
            Look: LookOf(row.Int("picture", 1)),
            Values: Array.ConvertAll(used, p => row.Number(p.Column))));
        return new(first, restaurant, first["upgrade"], first["id"], targets, Array.ConvertAll(used, p => p.Parameter), levels);

        Look LookOf(int picture) => new(picture, known.Add(picture) ? 0 : ++repaintings);
    }

    /// <summary>Reads the code of a thing, and the level with which it opens: "TableSingle2@5".</summary>
    static Target ReadTarget(Row row, string word, int restaurant, ItemTable items)
    {
        var code = word;
        int? opens = null;
        if (word.Split('@') is [var name, var level] && int.TryParse(level, out var number))
        {
            code = name;
            opens = number;
        }
        if (Enum.TryParse<EquipmentType>(code, out _))
            return new(code, opens);
        if (!Enum.TryParse<ItemCode>(code, out var item))
            row.Report($"targets: \"{code}\" is neither equipment nor an item{Engine.Nearest.Hint(code, Enum.GetNames<EquipmentType>())}");
        else if (items.Find(restaurant, item) == null)
            row.Report($"targets: restaurant {restaurant} has no {code}");
        return new(code, opens);
    }
}
