using System.Linq;
using Game.Config;
using Game.Models;

namespace Tables;

/// <summary>The table items.tsv, which has everything that can be carried and eaten in each restaurant, and its recipes.</summary>
sealed class ItemTable
{
    readonly Dictionary<(int Restaurant, ItemCode Code), Item> _items = [];

    public sealed record Item(Row Row, int Restaurant, ItemCode Code, (ItemCode First, ItemCode Second)[] Recipes, int Opens,
        EatingMode Eaten, bool OrderedAtTable, string Picture, GripType Carried);

    public ItemTable(Mistakes mistakes)
    {
        var table = Table.Read("items", mistakes);
        table.ExpectUnique("restaurant", "code");
        foreach (var row in table.Rows)
        {
            var item = new Item(row,
                Restaurant: row.Int("restaurant", 1),
                Code: row.Name<ItemCode>("code"),
                Recipes: ReadRecipes(row),
                Opens: row.Int("opens", 1),
                Eaten: row.Name<EatingMode>("eaten"),
                OrderedAtTable: row.Int("ordered_at_table") == 1,
                Picture: row["picture"],
                Carried: row.Name("carried", (GripType?)GripType.Tray));
            _items.TryAdd((item.Restaurant, item.Code), item);
        }
        foreach (var item in _items.Values)
        {
            foreach (var part in item.Recipes.SelectMany(r => (ItemCode[])[r.First, r.Second]))
            {
                if (Find(item.Restaurant, part) is not { } found)
                    item.Row.Report($"it is made of {part}, which restaurant {item.Restaurant} does not have");
                else if (found.Opens > item.Opens)
                    item.Row.Report($"it opens at level {item.Opens}, but {part}, which it is made of, only at {found.Opens}");
            }
        }
    }

    public IEnumerable<Item> All => _items.Values;

    public IEnumerable<Item> Of(int restaurant) => All.Where(i => i.Restaurant == restaurant);

    public Item? Find(int restaurant, ItemCode code) => _items.GetValueOrDefault((restaurant, code));

    public bool IsServed(ItemCode code, LevelId level) =>
        code == ItemCode.Unknown || (Find(level.Restaurant, code) is { } item && item.Opens <= level.Level);

    /// <summary>Reads "Food1+Ingredient1 | Food2+Ingredient2".</summary>
    static (ItemCode, ItemCode)[] ReadRecipes(Row row)
    {
        var recipes = row["recipe"].Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        return Array.ConvertAll(recipes, recipe => ReadRecipe(row, recipe));
    }

    static (ItemCode, ItemCode) ReadRecipe(Row row, string recipe)
    {
        if (recipe.Split('+') is [var first, var second])
            if (Enum.TryParse<ItemCode>(first, out var a) && Enum.TryParse<ItemCode>(second, out var b))
                return (a, b);
        row.Report($"recipe: \"{recipe}\" is no pair of items such as Food1+Ingredient1");
        return default;
    }
}
