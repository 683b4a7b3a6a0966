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
/// Writes the items, the equipment and the upgrades of each restaurant as content: the numbers of equipment.tsv together with the pictures
/// that items.tsv and equipment-looks.tsv name.
/// </summary>
sealed class DatabaseMaker
{
    /// <summary>The numbers that each class of equipment and items has, and the names of their fields.</summary>
    static readonly Dictionary<string, (EquipmentParameter Parameter, string Field)[]> _fields = new()
    {
        ["TableConfig"] =
        [
            (EquipmentParameter.AssignationPrice, "assignationPrice"),
            (EquipmentParameter.Patience, "bonusPatience"),
            (EquipmentParameter.StainDelay, "stainDelay"),
        ],
        ["ReceptionConfig"] = [(EquipmentParameter.Tips, "tipsPrice"), (EquipmentParameter.Patience, "bonusPatience")],
        ["StallConfig"] = [(EquipmentParameter.Tips, "tipsPrice"), (EquipmentParameter.Patience, "bonusPatience")],
        ["VendingConfig"] = [(EquipmentParameter.Patience, "bonusPatience")],
        ["HeaterConfig"] = [(EquipmentParameter.Slots, "slots"), (EquipmentParameter.Patience, "bonusPatience")],
        ["BuffetConfig"] = [(EquipmentParameter.Slots, "slots"), (EquipmentParameter.Patience, "bonusPatience")],
        ["MachineConfig"] = [(EquipmentParameter.Production, "period"), (EquipmentParameter.Slots, "slots")],
        ["ToiletConfig"] =
        [
            (EquipmentParameter.Price, "price"),
            (EquipmentParameter.Patience, "bonusPatience"),
            (EquipmentParameter.DirtyCount, "dirtyCount"),
        ],
        ["OrderableItemConfig"] = [(EquipmentParameter.Price, "price")],
        ["CleanerItemConfig"] = [(EquipmentParameter.CleanDuration, "cleanDuration")],
        ["FuelItemConfig"] = [(EquipmentParameter.WorkDuration, "workDuration")],
    };

    readonly EquipmentTable _equipment;
    readonly ItemTable _items;
    readonly PaintTable _paints;
    readonly Table _looks;
    readonly string _folder;

    public DatabaseMaker(EquipmentTable equipment, ItemTable items, string folder, Mistakes mistakes)
    {
        (_equipment, _items, _folder) = (equipment, items, folder);
        _paints = new(mistakes);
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
        var restaurantNumber = number.ToString(CultureInfo.InvariantCulture);
        var looks = _looks.Rows.Where(look => look["restaurant"] == restaurantNumber);
        var equipment = new XElement("DB", looks.Select(look => MakeEquipment(look, number, id)));
        Save($"{id}-equipment", new("EquipmentDB", equipment));
        // The texts of a restaurant have the same beginning as its name.
        var texts = restaurant.Name.Key![..restaurant.Name.Key!.LastIndexOf('/')];
        var upgrades = _equipment.Upgrades.Where(upgrade => upgrade.Restaurant == number)
            .Select(upgrade => MakeUpgrade(upgrade, id, $"{restaurant.Name.Table}//{texts}/{upgrade.Name}"));
        Save($"{id}-upgrades", new("EnhancementsDB", new XElement("DB", upgrades)));
    }

    static XElement MakeUpgrade(EquipmentTable.Upgrade upgrade, string id, string texts)
    {
        var targets = upgrade.Targets.Select(target => $"built/databases/{id}-{(target.IsItem ? "items" : "equipment")}#{target.Code}");
        return new("EnhancementConfig",
            new XAttribute("name", upgrade.Name),
            new XAttribute("id", upgrade.Id),
            new XAttribute("targets", string.Join(",", targets)),
            new XElement("Levels", upgrade.Levels.Select(level => new XElement("Level",
                new XAttribute("name", level.Row.Text("upgrade", texts + "/name")),
                new XAttribute("description", level.Row.Text("upgrade", texts + "/desc")),
                new XAttribute("upgradePointsPrice", level.Points),
                new XAttribute("softPrice", level.Soft),
                new XAttribute("deliveryTime", level.Delivery),
                new XAttribute("recommendedRestaurantLevel", level.Recommended)))));
    }

    XElement MakeItem(ItemTable.Item item, string id)
    {
        var element = new XElement(ClassOf(item),
            new XAttribute("name", item.Code),
            new XAttribute("id", $"{id}/{item.Code}"),
            new XAttribute("code", item.Code),
            new XAttribute("agentGripType", item.Carried));
        if (item.Code is not (ItemCode.Cleaner or ItemCode.Fuel))
            element.Add(new XAttribute("clientInteraction", item.Eaten));
        if (item.Recipes.Length > 0)
        {
            var views = LooksOf(item).Select(look => Views(item, look, mayRepeat: true));
            element.Add(new XElement("ViewsByLevel", views.Select(view => new XElement("View", view))));
            element.Add(new XElement("Recipes", item.Recipes.Select(recipe => new XElement("ItemRecipe",
                new XAttribute("firstComponent", $"#{recipe.First}"),
                new XAttribute("secondComponent", $"#{recipe.Second}")))));
            return element;
        }
        element.Add(new XElement("Levels", MakeLevels(item, element.Name.LocalName)));
        return element;
    }

    IEnumerable<XElement> MakeLevels(ItemTable.Item item, string kind)
    {
        if (_equipment.Find(item.Restaurant, item.Code.ToString()) is var (upgrade, target))
        {
            var isSeenElsewhere = upgrade.Targets.Any(other => !other.IsItem);
            return upgrade.Levels.Select((level, i) => MakeLevel(kind, upgrade, target, i, ViewOf(level.Look, isSeenElsewhere)));
        }
        if (item.OrderedAtTable)
            item.Row.Report($"equipment.tsv does not say what {item.Code} costs");
        return [new("Level", ViewOf(EquipmentTable.Look.First, true), new XAttribute("restaurantLevelLock", item.Opens))];

        XAttribute ViewOf(EquipmentTable.Look look, bool mayRepeat) => new("viewReference", Views(item, look, mayRepeat));
    }

    static string ClassOf(ItemTable.Item item)
    {
        if (item.Recipes.Length > 0)
            return "CompositeOrderableItemConfig";
        return item.Code switch
        {
            ItemCode.Cleaner => "CleanerItemConfig",
            ItemCode.Fuel => "FuelItemConfig",
            _ => "OrderableItemConfig",
        };
    }

    /// <summary>The looks of a dish that is made of others, level by level: those of the part that has the most levels.</summary>
    EquipmentTable.Look[] LooksOf(ItemTable.Item item)
    {
        var (first, second) = item.Recipes[0];
        var levels = ((ItemCode[])[first, second])
            .Select(part => _equipment.Find(item.Restaurant, part.ToString())?.Upgrade.Levels ?? [])
            .MaxBy(static levels => levels.Length)!;
        return levels.Length == 0 ? [EquipmentTable.Look.First] : Array.ConvertAll(levels, static level => level.Look);
    }

    /// <summary>
    /// Says with which other paints a picture comes again; "" when it is new. A row may have several, for a picture that more levels have.
    /// </summary>
    /// <param name="mayRepeat">True when it may also come again as it was, because the player sees elsewhere what he has bought.</param>
    static string PaintsOf(Row row, EquipmentTable.Look look, bool mayRepeat)
    {
        if (look.Repainting == 0)
            return "";
        var paints = row["repainted"].Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        if (look.Repainting <= paints.Length)
            return paints[look.Repainting - 1];
        if (!mayRepeat)
            row.Report($"repainted: picture {look.Picture} comes again, and nobody would see what he has bought; paint it anew");
        return "";
    }

    /// <summary>The picture of an item at a level, and those of the half eaten item or of the item in a hand, if there are any.</summary>
    string Views(ItemTable.Item item, EquipmentTable.Look look, bool mayRepeat)
    {
        if (item.Picture == "")
            return "";
        var paints = PaintsOf(item.Row, look, mayRepeat);
        var views = new List<string>();
        Add(ItemViewKind.StandingIdle, "");
        if (views.Count == 0)
            item.Row.Report($"there is no picture content/art/items/{item.Picture}-{look.Picture}.svg");
        Add(ItemViewKind.StandingInUse, "-used");
        Add(ItemViewKind.GrabbedInUse, "-bite", "-sip");
        Add(ItemViewKind.GrabbedIdle, "-held");
        return string.Join(", ", views);

        void Add(ItemViewKind kind, params string[] endings)
        {
            foreach (var ending in endings)
            {
                foreach (var name in (string[])[$"items/{item.Picture}-{look.Picture}{ending}", $"items/{item.Picture}{ending}"])
                {
                    if (!SpriteLibrary.Exists(name))
                        continue;
                    // A bite in somebody's hand may lack what is painted, such as the plate.
                    views.Add($"{kind} {_paints.Repaint(name, paints, kind == ItemViewKind.StandingIdle ? item.Row : null)}");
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
            element.Add(
                new XAttribute("product", $"{items}{(ItemCode)code}"),
                new XAttribute("productionMode", ModeOf(upgrade.Row)),
                new XAttribute("interactionType", look.Name("worked_by", (MachineInteraction?)MachineInteraction.None)),
                new XAttribute("productionEffect", look.Name("effect", (DishKind?)DishKind.Default)));
            CheckItem(look, restaurant, (ItemCode)code);
        }
        if (look.Has("when"))
            element.Add(new XAttribute("timing", look.Name<VisitTiming>("when")));
        var gifts = look.Names<ItemCode>("gives");
        foreach (var gift in gifts)
            CheckItem(look, restaurant, gift);
        var allGifts = string.Join(",", gifts.Select(gift => items + gift));
        if (name == "VendingConfig")
            element.Add(new XAttribute("items", allGifts));
        if (name == "BuffetConfig")
        {
            element.Add(new XAttribute("productionItem", items + gifts.FirstOrDefault()));
            element.Add(new XAttribute("refillItem", items + look.Name<ItemCode>("refilled_with")));
        }
        var snacks = name == "ReceptionConfig" && gifts.Length > 0 ? new XAttribute("snacks", allGifts) : null;
        var levels = upgrade.Levels.Select((level, i) => MakeLevel(name, upgrade, target, i, [.. PicturesOf(look, level.Look), snacks]));
        element.Add(new XElement("Levels", levels));
        return element;
    }

    object?[] PicturesOf(Row row, EquipmentTable.Look look)
    {
        if (!row.Has("picture"))
            return [];
        var name = $"{row["picture"]}-{look.Picture}";
        if (!SpriteLibrary.Exists(name))
            row.Report($"there is no picture content/art/{name}.svg");
        var template = $"templates/{name}";
        if (!Assets.Exists(template))
            row.Report($"there is no template content/{template}.xml");
        else if (PaintsOf(row, look, mayRepeat: false) is { Length: > 0 } paints)
        {
            var repainted = _paints.Repaint(name, paints, row);
            template = $"{row["restaurant"]}-{row["code"]}-repainted-{look.Repainting}";
            Save(template, Repaint(name, repainted));
            (name, template) = (repainted, "built/databases/" + template);
        }
        return [new XAttribute("iconReference", name), new XAttribute("viewReference", template)];
    }

    /// <summary>Copies the template of a thing, with its drawing in other colours. Most name it by the parameter "level".</summary>
    static XElement Repaint(string drawing, string repainted)
    {
        var root = XElement.Load(DataFolders.ContentFile($"templates/{drawing}.xml"));
        root.Attribute("level")?.Value += repainted[drawing.Length..];
        foreach (var attribute in root.Descendants().Attributes())
            attribute.Value = attribute.Value.Replace(drawing + "#", repainted + "#");
        return root;
    }

    static XElement MakeLevel(string kind, EquipmentTable.Upgrade upgrade, EquipmentTable.Target target, int index, params object?[] looks)
    {
        var level = new XElement("Level", looks, new XAttribute("restaurantLevelLock", upgrade.LockOf(target, index)));
        foreach (var (parameter, field) in _fields[kind])
        {
            var place = Array.IndexOf(upgrade.Parameters, parameter);
            if (place >= 0)
                level.Add(new XAttribute(field, upgrade.Levels[index].Values[place]));
        }
        return level;
    }

    void CheckItem(Row look, int restaurant, ItemCode code)
    {
        if (_items.Find(restaurant, code) == null)
            look.Report($"restaurant {restaurant} has no {code}");
    }

    static ProductionMode ModeOf(Row row) => row["mode"] == "Always" ? ProductionMode.AlwaysAvailable : row.Name<ProductionMode>("mode");

    /// <summary>The class of a piece of equipment, and the attribute that tells it apart from others of its class.</summary>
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
