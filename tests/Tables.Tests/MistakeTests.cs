using System.IO;
using System.Linq;
using System.Xml.Linq;
using Engine;

namespace Tables.Tests;

/// <summary>Mistakes that designers make. The build stops at all of them and says where each is.</summary>
public sealed class MistakeTests : IDisposable
{
    static readonly (string Table, int Line, string Column, string Cell, string Says)[] _mistakes =
    [
        ("formulas", 5, "values", "many", "\"many\" is no number"),
        ("formulas", 2, "values", "0 1 0 1", "Invalid source data"),
        ("items", 3, "picture", "unicorn", "no picture content/art/items/unicorn-1.svg"),
        ("items", 11, "recipe", "Food1+Ingredient5", "it is made of Ingredient5, which restaurant 2 does not have"),
        ("traits", 13, "look", "Teenager9", "\"Teenager9\" is no ClientViewType; near: \"Teenager"),
        ("traits", 14, "look", "", "somebody in databases/guests.xml must be of this kind"),
        ("trait-orders", 2, "item1", "Food9", "restaurant 1 serves no Food9 at its tables"),
        ("levels-1", 3, "id", "1-4", "here stands level 1-2, not 1-4"),
        ("levels-1", 10, "target", "Hearts", "\"Hearts\" is no Targets"),
        ("levels-1", 14, "guests", "99", "99 guests are announced"),
        ("levels-1", 13, "amount", "500", "500 Bucks are wanted, but with the first equipment all guests together may pay only "),
        ("levels-2", 48, "amount", "99", "99 Likes are wanted, but all guests together give "),
        ("levels-2", 45, "amount", "99", " guests come in time"),
        ("levels-2", 47, "duration", "30", "Bucks are wanted, but with the first equipment all guests together may pay only "),
        ("sequences-1", 11, "trait", "Pensionist", "there is no trait \"Pensionist\"; near: \"Pensioner\""),
        ("sequences-1", 2, "trait", "Student", "nothing that Student orders is served at level 1-1"),
        ("sequences-2", 30, "toilet", "120", "120 is more than 100 percent"),
        ("equipment", 4, "level", "7", "here stands level 2 of cleaner, not 7"),
        ("equipment", 6, "targets", "TableTriple1", "\"TableTriple1\" is neither equipment nor an item"),
        ("equipment", 14, "slots", "0", "slots: with 0 it would never work"),
        ("equipment", 23, "period_s", "0", "period_s: with 0 it would never work"),
        ("equipment", 24, "period_s", "", "period_s: without a number it would never work"),
        ("equipment", 8, "seats", "0", "seats: with 0 it would never work"),
        ("equipment-looks", 9, "picture", "cafe/unicorn", "no picture content/art/cafe/unicorn-1.svg"),
        ("equipment-looks", 11, "repainted", "", "picture 2 comes again, and nobody would see what he has bought"),
        ("equipment-looks", 2, "repainted", "teel=ruby", "cafe/cleaner-storage-2.svg has no teel, but "),
        ("items", 4, "repainted", "steel=golden", "\"steel=golden\" is not like steel=gold"),
        ("paints", 4, "shades", "23407E", "write at least two"),
        ("trades", 3, "rewards", "Gold:5", "\"Gold\" is nothing that can be counted"),
        ("trades", 4, "rewards", "Equipment:5", "no save keeps \"Equipment\""),
        ("trades", 5, "currency", "EnhancementCoin", "no save keeps \"EnhancementCoin\""),
        ("events-steps", 6, "golden", "Cleaner:1", "no save keeps \"Cleaner\""),
        ("trades", 15, "product", "Crystals61", "products.tsv has no \"Crystals61\""),
        ("outfits", 7, "skins", "shirt-99", "has no skin \"shirt-99\""),
        ("outfits", 8, "name", "Outfit//waiter/nothing", "no text \"waiter/nothing\""),
        ("events-steps", 5, "free", "Hard", "\"Hard\" is no reward such as Soft:40"),
        ("features", 4, "id", "Outfits", "the game has no \"Outfits\"; near: \"Outfit\""),
        ("features", 6, "opens", "1-99", "there is no level 1-99"),
        ("features", 10, "weeks", "3 1", "some of 1 2 3 4 in this order, not \"3 1\""),
        ("opponent-weights", 3, "set", "leagues", "\"leagues\" is neither league nor race"),
        ("opponents", 4, "wins", "0.9-0.2", "0.9 is more than 0.2"),
        ("rewards", 4, "number", "8", "EnhancementCoin has the number 3, not 8"),
        ("rewards", 9, "kind", "", "there is no kind of reward \"\""),
    ];

    readonly string _former = DataFolders.Content;
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    /// <summary>All content as it is, but tables that can be spoilt.</summary>
    public MistakeTests()
    {
        GameLoop.Reset();
        foreach (var path in Directory.GetFileSystemEntries(_former))
            if (Path.GetFileName(path) is not ("config" or "built" or "databases" or "texts"))
                Directory.CreateSymbolicLink(Path.Combine(_folder, Path.GetFileName(path)), path);
        foreach (var folder in (string[])["config/balance", "databases", "texts"])
            foreach (var file in Directory.GetFiles(Path.Combine(_former, folder), "*", SearchOption.AllDirectories))
            {
                var copy = Path.Combine(_folder, Path.GetRelativePath(_former, file));
                Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
                File.Copy(file, copy);
            }
    }

    string Tables => Path.Combine(_folder, "config/balance");

    [Fact]
    public void Each_mistake_is_named_with_its_table_and_line()
    {
        foreach (var (table, line, column, cell, _) in _mistakes)
            Spoil(table, line, column, cell);
        var (code, output) = Run();
        Assert.Equal(1, code);
        Assert.All(_mistakes, m => Assert.Contains(output.Split('\n'), said => said.Contains(m.Says)
            && (said.Contains($"config/balance/{m.Table}.tsv({m.Line}): error") || said.Contains($"config/balance/{m.Table}.tsv({m.Line},{ColumnOf(m.Table, m.Column)}): error"))));
        Assert.Contains($"formulas.tsv(5,{ColumnOf("formulas", "values")}): error", output);
        Assert.False(File.Exists(Path.Combine(_folder, "built/GameConfig.json")));
    }

    [Fact]
    public void A_table_of_designers_is_taken_over_as_a_whole_or_not_at_all()
    {
        Assert.Equal(0, Run().Code);
        var (table, built) = (Path.Combine(Tables, "trades.tsv"), Path.Combine(_folder, "built/GameConfig.json"));
        var (formerTable, formerConfig) = (File.ReadAllText(table), File.ReadAllText(built));
        var price = ColumnOf("trades", "price") - 1;

        var (code, output) = Import(rows => (rows[3][price], rows[5][price], rows[1][price]) = ("12", "much", "-4"));
        Assert.Equal(1, code);
        Assert.Contains($"Table[{(char)('A' + price)}6]: price: \"much\" is no whole number", output);
        Assert.Contains($"Table[{(char)('A' + price)}2]: price: -4 is less than 0", output);
        Assert.Equal((formerTable, formerConfig), (File.ReadAllText(table), File.ReadAllText(built)));

        Assert.Equal(0, Import(rows => rows[3][price] = "12").Code);
        Assert.Equal("12", File.ReadAllLines(table)[3].Split('\t')[price]);
        Assert.Equal(formerTable.Split('\n').Length, File.ReadAllText(table).Split('\n').Length);
        Assert.NotEqual(formerConfig, File.ReadAllText(built));
    }

    /// <summary>The table of prices as a spreadsheet saves it.</summary>
    (int Code, string Output) Import(Action<string[][]> change)
    {
        var rows = Array.ConvertAll(File.ReadAllLines(Path.Combine(Tables, "trades.tsv")), static line => line.Split('\t'));
        change(rows);
        var file = Path.Combine(_folder, "Balance - trades.csv");
        File.WriteAllLines(file, Array.ConvertAll(rows, static row => string.Join(',', Array.ConvertAll(row, static cell => $"\"{cell.Replace("\"", "\"\"")}\""))));
        return Run(file);
    }

    int ColumnOf(string table, string column) => 1 + Array.IndexOf(File.ReadLines(Path.Combine(Tables, table + ".tsv")).First().Split('\t'), column);

    [Fact]
    public void A_guest_of_no_kind_is_named_where_he_is_written()
    {
        var guests = Path.Combine(_folder, "databases/guests.xml");
        File.WriteAllText(guests, File.ReadAllText(guests).Replace("id=\"Girl7\" type=\"Girl7\" kind=\"Stroller\"", "id=\"Girl7\" type=\"Girl7\" kind=\"Strolle\""));
        var line = 1 + Array.FindIndex(File.ReadAllLines(guests), l => l.Contains("Girl7"));
        Assert.Contains($"content/databases/guests.xml({line}): error TABLE: Girl7: there is no kind \"Strolle\" in traits.tsv; near: \"Stroller\"", Run().Output);
    }

    /// <summary>The café's tables for two share a drawing, and here one in the bakery has it as well.</summary>
    [Fact]
    public void What_shares_a_drawing_with_something_else_can_come_again_in_other_paints()
    {
        Spoil("equipment-looks", LineOf("1\tTableDouble2\t"), "repainted", "teal=violet");
        Spoil("equipment-looks", LineOf("4\tTableDouble2\t"), "picture", "cafe/table-double");
        Spoil("equipment-looks", LineOf("4\tTableDouble2\t"), "repainted", "teal=gold");
        Assert.Equal(0, Run().Code);
        var levels = Directory.GetFiles(Path.Combine(_folder, "built/databases"), "*-equipment.xml").SelectMany(static file => XElement.Load(file).Descendants("Level"));
        Assert.All(levels.Where(static level => level.Attribute("iconReference")?.Value.Contains('[') == true), level =>
            Assert.Contains(level.Attribute("iconReference")!.Value.Split('[')[1], File.ReadAllText(Path.Combine(_folder, level.Attribute("viewReference")!.Value + ".xml"))));

        int LineOf(string start) => 1 + Array.FindIndex(File.ReadAllLines(Path.Combine(Tables, "equipment-looks.tsv")), line => line.StartsWith(start, StringComparison.Ordinal));
    }

    [Fact]
    public void A_machine_brings_its_tables_in_a_folder_of_its_own()
    {
        Bring("texts", "Restaurants", "waffles_lumo/juice/name\tJuice", "waffles_lumo/juice/desc\tSour.", "waffles_lumo/juicer/name\tJuicer", "waffles_lumo/juicer/desc\tLoud.");
        Bring("config/balance", "items", "1\tDrink3\tjuice\t\t5\tDrink\t1\tjuice");
        Bring("config/balance", "equipment-looks", "1\tDrink3Machine\tcafe/coffee-machine");
        var gap = new string('\t', 10);   // numbers that other equipment has
        Bring("config/balance", "equipment", "1\tjuicer\t00000000000000000000000000000001\tDrink3Machine\tAuto\t0\t5\t5\t0\t0\t0\t4\t1" + gap + "1",
            "1\tjuice\t00000000000000000000000000000002\tDrink3\t\t0\t5\t5\t0\t0\t0\t\t\t6" + gap[1..] + "1");
        Bring("config/balance", "trait-orders", "Student\t1\tDrink3\t\t1\t4");
        Assert.Equal((0, ""), Run());
        Assert.Contains("cafe/Drink3Machine", File.ReadAllText(Path.Combine(_folder, "built/databases/cafe-equipment.xml")));
    }

    [Theory]
    [InlineData("features", "FreezeClients")]
    [InlineData("rewards", "FreezeClientsBoost")]
    [InlineData("rewards", "LivesAmulet")]
    [InlineData("formulas", "FreezeBoostPrice")]
    public void A_boost_or_currency_that_a_table_lacks_is_named_there(string table, string name)
    {
        var file = Path.Combine(Tables, table + ".tsv");
        File.WriteAllLines(file, File.ReadAllLines(file).Where(line => !line.Split('\t').Contains(name)));
        Assert.Matches($@"{table}\.tsv\(1\): error TABLE: there is no (line for|formula) {name}, ", Run().Output);
    }

    [Fact]
    public void A_column_that_is_called_otherwise_is_named_in_the_first_line()
    {
        Spoil("traits", 1, "orders_max", "order_max");
        Assert.Equal("content/config/balance/traits.tsv(1): error TABLE: there is no column \"orders_max\"; near: \"order_max\"", Run().Output.Trim());
    }

    [Fact]
    public void What_a_machine_has_forgotten_in_its_folder_is_named_there()
    {
        Bring("config/balance", "items", "1\tDrink3\tjuice\t\t5\tDrink\t1\tjuice");
        Bring("config/balance", "equipment", "1\tjuicer\t\tDrink3Machine\tAuto\t0\t5\t5\t0\t0\t0\t4\t1" + new string('\t', 10) + "1");
        Bring("config/balance", "trait-orders", "Student\t1\tDrink3\t\t1\t4");
        var folder = Path.Combine(Tables, "juice");
        File.WriteAllLines(Path.Combine(folder, "trait-orders.tsv"), File.ReadAllLines(Path.Combine(folder, "trait-orders.tsv"))[1..]);
        File.WriteAllText(Path.Combine(folder, "equipment-look.tsv"), "");
        var (_, output) = Run();
        Assert.All((string[])["items.tsv(2): error TABLE: equipment.tsv does not say what Drink3 costs", "items.tsv(2): error TABLE: nobody in trait-orders.tsv orders Drink3",
            "equipment.tsv(2,3): error TABLE: id: juicer needs one", "trait-orders.tsv(1): error TABLE: here must stand the same columns as in the first line of content/config/balance/trait-orders.tsv",
            "equipment-look.tsv(1): error TABLE: there is no table \"equipment-look\" to which it could add anything; near: \"equipment-looks\""],
            text => Assert.Contains("content/config/balance/juice/" + text, output));
    }

    /// <summary>Lines under the columns of the game's own table.</summary>
    void Bring(string folder, string table, params string[] lines)
    {
        folder = Path.Combine(_folder, folder);
        Directory.CreateDirectory(Path.Combine(folder, "juice"));
        File.WriteAllLines(Path.Combine(folder, "juice", table + ".tsv"), [File.ReadAllLines(Path.Combine(folder, table + ".tsv"))[0], .. lines]);
    }

    void Spoil(string table, int line, string column, string cell)
    {
        var file = Path.Combine(Tables, table + ".tsv");
        var lines = File.ReadAllLines(file);
        var (columns, cells) = (lines[0].Split('\t'), new List<string>(lines[line - 1].Split('\t')));
        var index = Array.IndexOf(columns, column);
        while (cells.Count <= index)
            cells.Add("");
        cells[index] = cell;
        lines[line - 1] = string.Join('\t', cells);
        File.WriteAllLines(file, lines);
    }

    (int Code, string Output) Run(params string[] import)
    {
        var (console, said) = (Console.Error, new StringWriter());
        Console.SetError(said);
        try
        {
            return (Program.Main([_folder, .. import]), said.ToString());
        }
        finally
        {
            Console.SetError(console);
        }
    }

    public void Dispose()
    {
        DataFolders.Content = _former;
        GameLoop.Reset();
        Directory.Delete(_folder, true);
    }
}
