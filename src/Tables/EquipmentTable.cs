using System.Linq;
using Game.Config;
using Game.Equipment;

namespace Tables;

/// <summary>
/// equipment.tsv: upgrades with all their levels. An upgrade makes several things better at once, with the same numbers for
/// all of them; each takes those that it has.
/// </summary>
sealed class EquipmentTable
{
    /// <summary>The columns that hold what a level can do.</summary>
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

    public sealed record Level(Row Row, int Lock, int Recommended, int Soft, int Points, int Delivery, int Picture, double[] Values);

    /// <param name="Opens">The level from which on the thing exists, where it differs from the others of the upgrade.</param>
    public sealed record Target(string Code, int? Opens)
    {
        public bool IsItem => Enum.TryParse<ItemCode>(Code, out _) && !Enum.TryParse<EquipmentType>(Code, out _);
    }

    public sealed record Upgrade(Row Row, int Restaurant, string Name, string Id, Target[] Targets, EquipmentParameter[] Parameters, Level[] Levels)
    {
        public int LockOf(Target target, int level) => level == 0 ? target.Opens ?? Levels[0].Lock : Levels[level].Lock;
    }

    public EquipmentTable(ItemTable items, Mistakes mistakes)
    {
        var table = Table.Read("equipment", mistakes);
        table.ExpectUnique("restaurant", "upgrade", "level");
        Upgrades = [.. table.Rows.GroupBy(row => (row["restaurant"], row["upgrade"])).Select(group => ReadUpgrade([.. group], items))];
        foreach (var twins in Upgrades.GroupBy(u => u.Id).Where(g => g.Key == "" || g.Count() > 1))
            twins.Last().Row.Report(twins.Key == "" ? $"id: {twins.Last().Name} needs one, by which saves know it: 32 digits that nothing else has" : "another upgrade has this id");
    }

    public IReadOnlyList<Upgrade> Upgrades { get; }

    public (Upgrade Upgrade, Target Target)? Find(int restaurant, string code)
    {
        foreach (var upgrade in Upgrades)
            if (upgrade.Restaurant == restaurant && Array.Find(upgrade.Targets, t => t.Code == code) is { } target)
                return (upgrade, target);
        return null;
    }

    /// <summary>All numbers once more, so that a server can replace them by others.</summary>
    public EquipmentPatchPacket ToPacket(int restaurants) => new()
    {
        restaurants = [.. Enumerable.Range(1, restaurants).Select(restaurant => new RestaurantEquipmentPatchPacket
        {
            restaurantId = restaurant,
            items = [.. Upgrades.Where(u => u.Restaurant == restaurant).SelectMany(ToPackets)],
        })],
    };

    /// <summary>An entry has one lock for all its targets, so those that open at different levels need one each.</summary>
    static IEnumerable<EquipmentItemPatchPacket> ToPackets(Upgrade upgrade) => upgrade.Targets.GroupBy(t => upgrade.LockOf(t, 0)).Select(together => new EquipmentItemPatchPacket
    {
        description = upgrade.Name,
        targets = [.. together.Select(t => t.Code)],
        parameters = upgrade.Parameters,
        levels = [.. upgrade.Levels.Select((level, index) => new EquipmentItemLevelPatchPacket
        {
            upgradeCoins = level.Points,
            soft = level.Soft,
            delivery = level.Delivery,
            levelLock = upgrade.LockOf(together.First(), index),
            recommendedLevel = level.Recommended,
            parameterValue = level.Values,
        })],
    });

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
        var levels = Array.ConvertAll(rows, row => new Level(row, row.Int("level_lock", 1), row.Int("recommended", 1), row.Int("soft"), row.Int("points"), row.Int("delivery_s"),
            row.Int("picture", 1), Array.ConvertAll(used, p => row.Number(p.Column))));
        return new(first, restaurant, first["upgrade"], first["id"], targets, Array.ConvertAll(used, p => p.Parameter), levels);
    }

    /// <summary>"TableSingle2@5" opens at level 5.</summary>
    static Target ReadTarget(Row row, string word, int restaurant, ItemTable items)
    {
        var (code, opens) = word.Split('@') is [var name, var level] && int.TryParse(level, out var number) ? (name, number) : (word, (int?)null);
        if (Enum.TryParse<EquipmentType>(code, out _))
            return new(code, opens);
        if (!Enum.TryParse<ItemCode>(code, out var item))
            row.Report($"targets: \"{code}\" is neither equipment nor an item{Engine.Nearest.Hint(code, Enum.GetNames<EquipmentType>())}");
        else if (items.Find(restaurant, item) == null)
            row.Report($"targets: restaurant {restaurant} has no {code}");
        return new(code, opens);
    }
}
