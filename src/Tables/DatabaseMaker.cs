using System.Globalization;
using System.IO;
using System.Linq;
using System.Xml.Linq;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.World;

namespace Tables;

/// <summary>
/// Writes the items and the equipment of each restaurant as content: the numbers of equipment.tsv together with the pictures that
/// items.tsv and equipment-looks.tsv name.
/// </summary>
sealed class DatabaseMaker
{
    /// <summary>What the classes of equipment and items call the numbers that they have.</summary>
    static readonly Dictionary<string, (EquipmentParameter Parameter, string Field)[]> _fields = new()
    {
        ["TableConfig"] = [(EquipmentParameter.AssignationPrice, "assignationPrice"), (EquipmentParameter.Patience, "bonusPatience"), (EquipmentParameter.StainDelay, "stainDelay")],
        ["ReceptionConfig"] = [(EquipmentParameter.Tips, "tipsPrice"), (EquipmentParameter.Patience, "bonusPatience")],
        ["StallConfig"] = [(EquipmentParameter.Tips, "tipsPrice"), (EquipmentParameter.Patience, "bonusPatience")],
        ["VendingConfig"] = [(EquipmentParameter.Patience, "bonusPatience")],
        ["HeaterConfig"] = [(EquipmentParameter.Slots, "slots"), (EquipmentParameter.Patience, "bonusPatience")],
        ["BuffetConfig"] = [(EquipmentParameter.Slots, "slots"), (EquipmentParameter.Patience, "bonusPatience")],
        ["MachineConfig"] = [(EquipmentParameter.Production, "period"), (EquipmentParameter.Slots, "slots")],
        ["ToiletConfig"] = [(EquipmentParameter.Price, "price"), (EquipmentParameter.Patience, "bonusPatience"), (EquipmentParameter.DirtyCount, "dirtyCount")],
        ["OrderableItemConfig"] = [(EquipmentParameter.Price, "price")],
        ["CleanerItemConfig"] = [(EquipmentParameter.CleanDuration, "cleanDuration")],
        ["FuelItemConfig"] = [(EquipmentParameter.WorkDuration, "workDuration")],
    };

    readonly EquipmentTable _equipment;
    readonly ItemTable _items;
    readonly Table _looks;
    readonly string _folder;

    public DatabaseMaker(EquipmentTable equipment, ItemTable items, string folder, Mistakes mistakes)
    {
        (_equipment, _items, _folder) = (equipment, items, folder);
        _looks = Table.Read("equipment-looks", mistakes);
        _looks.ExpectUnique("restaurant", "code");
        foreach (var upgrade in equipment.Upgrades)
            foreach (var target in upgrade.Targets.Where(t => !t.IsItem))
                if (!_looks.Rows.Any(l => l["restaurant"] == upgrade.Row["restaurant"] && l["code"] == target.Code))
                    upgrade.Row.Report($"equipment-looks.tsv does not say what {target.Code} looks like");
    }

    public void Write(int number, RestaurantConfig restaurant)
    {
        var id = restaurant.Id;
        var items = new XElement("DB", _items.Of(number).Select(item => MakeItem(item, id)));
        Save($"{id}-items", new("ItemsDB", items));
        var equipment = new XElement("DB", _looks.Rows.Where(l => l["restaurant"] == number.ToString(CultureInfo.InvariantCulture)).Select(look => MakeEquipment(look, number, id)));
        Save($"{id}-equipment", new("EquipmentDB", equipment));
        // All texts of a restaurant begin as its name does.
        var texts = restaurant.Name.Key![..restaurant.Name.Key!.LastIndexOf('/')];
        var upgrades = new XElement("DB", _equipment.Upgrades.Where(u => u.Restaurant == number).Select(u => MakeUpgrade(u, id, $"{restaurant.Name.Table}//{texts}/{u.Name}")));
        Save($"{id}-upgrades", new("EnhancementsDB", upgrades));
    }

    static XElement MakeUpgrade(EquipmentTable.Upgrade upgrade, string id, string texts) => new("EnhancementConfig",
        new XAttribute("name", upgrade.Name), new XAttribute("id", upgrade.Id),
        new XAttribute("targets", string.Join(",", upgrade.Targets.Select(t => $"built/databases/{id}-{(t.IsItem ? "items" : "equipment")}#{t.Code}"))),
        new XElement("Levels", upgrade.Levels.Select(level => new XElement("Level",
            new XAttribute("name", level.Row.Text("upgrade", texts + "/name")), new XAttribute("description", level.Row.Text("upgrade", texts + "/desc")),
            new XAttribute("upgradePointsPrice", level.Points), new XAttribute("softPrice", level.Soft), new XAttribute("deliveryTime", level.Delivery),
            new XAttribute("recommendedRestaurantLevel", level.Recommended)))));

    XElement MakeItem(ItemTable.Item item, string id)
    {
        var element = new XElement(ClassOf(item), new XAttribute("name", item.Code), new XAttribute("id", $"{id}/{item.Code}"), new XAttribute("code", item.Code),
            new XAttribute("agentGripType", item.Carried));
        if (item.Code is not (ItemCode.Cleaner or ItemCode.Fuel))
            element.Add(new XAttribute("clientInteraction", item.Eaten));
        if (item.Recipes.Length > 0)
        {
            var pictures = PicturesOf(item);
            element.Add(new XElement("ViewsByLevel", pictures.Select(picture => new XElement("View", Views(item, picture)))),
                new XElement("Recipes", item.Recipes.Select(r => new XElement("ItemRecipe", new XAttribute("firstComponent", $"#{r.First}"), new XAttribute("secondComponent", $"#{r.Second}")))));
            return element;
        }
        var found = _equipment.Find(item.Restaurant, item.Code.ToString());
        if (found == null && item.OrderedAtTable)
            item.Row.Report($"equipment.tsv does not say what {item.Code} costs");
        var levels = found is var (upgrade, target)
            ? upgrade.Levels.Select((level, i) => MakeLevel(element.Name.LocalName, upgrade, target, i, new XAttribute("viewReference", Views(item, level.Picture))))
            : [new("Level", new XAttribute("viewReference", Views(item, 1)), new XAttribute("restaurantLevelLock", item.Opens))];
        element.Add(new XElement("Levels", levels));
        return element;
    }

    static string ClassOf(ItemTable.Item item) => item.Recipes.Length > 0 ? "CompositeOrderableItemConfig"
        : item.Code switch { ItemCode.Cleaner => "CleanerItemConfig", ItemCode.Fuel => "FuelItemConfig", _ => "OrderableItemConfig" };

    /// <summary>A dish that is made of others looks as good as the best of them.</summary>
    int[] PicturesOf(ItemTable.Item item)
    {
        var parts = ((ItemCode[])[item.Recipes[0].First, item.Recipes[0].Second]).Select(part => _equipment.Find(item.Restaurant, part.ToString())?.Upgrade.Levels)
            .OfType<EquipmentTable.Level[]>().ToArray();
        var count = parts.Length == 0 ? 1 : parts.Max(p => p.Length);
        return [.. Enumerable.Range(0, count).Select(i => parts.Length == 0 ? 1 : parts.Max(p => p[Math.Min(i, p.Length - 1)].Picture))];
    }

    /// <summary>The picture of a level, and whatever there is of it half eaten or in a hand.</summary>
    string Views(ItemTable.Item item, int picture)
    {
        if (item.Picture == "")
            return "";
        var views = new List<string>();
        Add(ItemViewKind.StandingIdle, "");
        if (views.Count == 0)
            item.Row.Report($"there is no picture content/art/items/{item.Picture}-{picture}.svg");
        Add(ItemViewKind.StandingInUse, "-used");
        Add(ItemViewKind.GrabbedInUse, "-bite", "-sip");
        Add(ItemViewKind.GrabbedIdle, "-held");
        return string.Join(", ", views);

        void Add(ItemViewKind kind, params string[] endings)
        {
            foreach (var ending in endings)
            {
                foreach (var name in (string[])[$"items/{item.Picture}-{picture}{ending}", $"items/{item.Picture}{ending}"])
                {
                    if (!SpriteLibrary.Exists(name))
                        continue;
                    views.Add($"{kind} {name}");
                    return;
                }
            }
        }
    }

    XElement MakeEquipment(Row look, int restaurant, string id)
    {
        var code = look.Name<EquipmentType>("code");
        var (name, kind) = KindOf(code);
        var element = new XElement(name, new XAttribute("name", code), new XAttribute("id", $"{id}/{code}"), kind);
        if (_equipment.Find(restaurant, code.ToString()) is not var (upgrade, target))
        {
            look.Report($"equipment.tsv has no {code} for restaurant {restaurant}");
            return element;
        }
        var items = $"built/databases/{id}-items#";
        if (name == "MachineConfig")
        {
            element.Add(new XAttribute("product", $"{items}{(ItemCode)code}"), new XAttribute("productionMode", ModeOf(upgrade.Row)),
                new XAttribute("interactionType", look.Name("worked_by", (MachineInteraction?)MachineInteraction.None)),
                new XAttribute("productionEffect", look.Name("effect", (DishKind?)DishKind.Default)));
            CheckItem(look, restaurant, (ItemCode)code);
        }
        if (look.Has("when"))
            element.Add(new XAttribute("timing", look.Name<VisitTiming>("when")));
        var gifts = look.Names<ItemCode>("gives");
        foreach (var gift in gifts)
            CheckItem(look, restaurant, gift);
        if (name == "VendingConfig")
            element.Add(new XAttribute("items", string.Join(",", gifts.Select(gift => items + gift))));
        if (name == "BuffetConfig")
            element.Add(new XAttribute("productionItem", items + gifts.FirstOrDefault()), new XAttribute("refillItem", items + look.Name<ItemCode>("refilled_with")));
        var snacks = name == "ReceptionConfig" && gifts.Length > 0 ? new XAttribute("snacks", string.Join(",", gifts.Select(gift => items + gift))) : null;
        element.Add(new XElement("Levels", upgrade.Levels.Select((level, i) => MakeLevel(name, upgrade, target, i, [.. PicturesOf(look, level.Picture), snacks]))));
        return element;
    }

    static object?[] PicturesOf(Row look, int picture)
    {
        if (!look.Has("picture"))
            return [];
        var name = $"{look["picture"]}-{picture}";
        if (!SpriteLibrary.Exists(name))
            look.Report($"there is no picture content/art/{name}.svg");
        if (!Assets.Exists($"templates/{name}"))
            look.Report($"there is no template content/templates/{name}.xml");
        return [new XAttribute("iconReference", name), new XAttribute("viewReference", $"templates/{name}")];
    }

    static XElement MakeLevel(string kind, EquipmentTable.Upgrade upgrade, EquipmentTable.Target target, int index, params object?[] looks)
    {
        var level = new XElement("Level", looks, new XAttribute("restaurantLevelLock", upgrade.LockOf(target, index)));
        foreach (var (parameter, field) in _fields[kind])
            if (Array.IndexOf(upgrade.Parameters, parameter) is >= 0 and var at)
                level.Add(new XAttribute(field, upgrade.Levels[index].Values[at]));
        return level;
    }

    void CheckItem(Row look, int restaurant, ItemCode code)
    {
        if (_items.Find(restaurant, code) == null)
            look.Report($"restaurant {restaurant} has no {code}");
    }

    static ProductionMode ModeOf(Row row) => row["mode"] == "Always" ? ProductionMode.AlwaysAvailable : row.Name<ProductionMode>("mode");

    /// <summary>The class of a piece of equipment, and which one of its kind it is.</summary>
    static (string Class, XAttribute? Kind) KindOf(EquipmentType code) => code switch
    {
        <= EquipmentType.ReceptionOut => ("ReceptionConfig", new("versionCode", code)),
        <= EquipmentType.Stall3 => ("StallConfig", new("versionCode", code)),
        <= EquipmentType.Photo3 => ("VendingConfig", new("versionCode", code)),
        <= EquipmentType.Toilet2 => ("ToiletConfig", new("version", code)),
        <= EquipmentType.TableDouble5 => ("TableConfig", new("versionCode", code)),
        EquipmentType.Heater => ("HeaterConfig", null),
        >= EquipmentType.Buffet1 and <= EquipmentType.Buffet3 => ("BuffetConfig", new("versionCode", code)),
        _ => ("MachineConfig", null),
    };

    void Save(string name, XElement root) => File.WriteAllText(Path.Combine(_folder, name + ".xml"), root.ToString());
}
