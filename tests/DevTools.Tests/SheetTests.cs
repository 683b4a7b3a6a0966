using System.IO;
using System.Linq;
using System.Net;
using System.Text;
using System.Threading;
using DevTools.Sheets;
using Engine;
using Game.Tests;

namespace DevTools.Tests;

public sealed class SheetTests : GameTest
{
    enum Head { None, Price, Level }

    static GoogleTableData Table(params string[] rows) => new([.. rows.Select(static row => row.Split('\t'))]);

    /// <summary>A sheet of one column, for the rules that look down or along.</summary>
    static GoogleTableData Column(params string[] cells) => new([.. cells.Select(static cell => (string[])[cell])]);

    [Theory]
    [InlineData("TRUE", true, true), InlineData(" false ", true, false), InlineData("0", true, false), InlineData("2", true, true), InlineData("yes", false, false), InlineData("", false, false)]
    public void Yes_and_no_are_words_or_numbers(string cell, bool isRead, bool value)
    {
        Assert.Equal(isRead, Table(cell).Bool.Get(0, 0, out var read));
        Assert.Equal(value, read);
    }

    [Fact]
    public void Numbers_are_written_the_same_everywhere_and_missing_ones_are_what_the_caller_says()
    {
        var table = Table("-7\t1.5\t1,5\t9999999999", "");
        Assert.Equal((-7, 1.5f, 8f, 9999999999, 3), (table.Int[0, 0, 0], table.Float[0, 1, 0], table.Float[0, 2, 8], table.Long[0, 3, 0], table.Int[0, 3, 3]));
        Assert.Equal((5, "none"), (table.Int[1, 2, 5], table[7, 7, "none"]));
        Assert.Equal((2, 4, false), (table.RowCount, table.ColCount, table.IsEmpty));
    }

    [Fact]
    public void Several_numbers_stand_in_one_cell_or_side_by_side()
    {
        var cells = Table("1;2;;3\t1 2 3");
        Assert.Equal([9], cells.IntArray[0, 0, ';', [9]]);
        Assert.Equal([1, 2, 3], cells.IntArray[0, 1, []]);
        Assert.Equal([5, 0, 7], Column("h", "5", "x", "7", "", "").IntArray.ParseRows(1, 0));
        Assert.Empty(Column("h", "", "").IntArray.ParseRows(1, 0));
        Assert.Equal([5, 6], Table("h\t5\t6\t").DoubleArray.ParseCols(0, 1));
        Assert.Equal([5], Table("h\t5\t6\t").IntArray.ParseCols(0, 1, 1));
    }

    [Fact]
    public void A_block_begins_with_its_key()
    {
        var table = Column("h", "a", "", "b", "");
        Assert.Equal([new("a", 1, 2), new("b", 3, 4)], table.GetEntityRanges(1, 0));
        Assert.Equal([(1, 2, "a"), (3, 2, "b")], table.VerticalSubRanges(1, 0).Select(static block => (block.SubRow, block.RowCount, block.GetVar(0, 0))));
    }

    [Fact]
    public void Columns_are_found_by_the_names_in_their_heads()
    {
        var map = GoogleTableMap<Head>.Horizontal(Table("price\tPRICE\twhy\tlevel"), 0);
        Assert.Equal([0, 1], map.GetMap(Head.Price));
        Assert.Equal((3, Head.Level, Head.None, 0, 3), (map[Head.Level], map[3], map[2], map.Low, map.High));
        Assert.Equal((0, 0), (GoogleTableMap<Head>.Horizontal(Table("why"), 0).Low, GoogleTableMap<Head>.Horizontal(Table("why"), 0).High));
        Assert.Equal(-1, GoogleTableMap<Head>.Vertical(null, 0).High);
    }

    [Theory]
    [InlineData("a,b\r\n\"1, or \"\"more\"\"\",\"two\nlines\"\r\n", "a|b/1, or \"more\"|two\nlines")]
    [InlineData("a;b\n1,5;\n", "a|b/1,5|")]
    [InlineData("one", "one")]
    public void Spreadsheets_quote_what_would_be_mistaken(string text, string cells)
    {
        var file = Path.Combine(DataFolders.Player, "table.csv");
        Directory.CreateDirectory(DataFolders.Player);
        File.WriteAllText(file, text);
        var table = TableFileReader.Read(file);
        Assert.Equal(cells, string.Join('/', Enumerable.Range(0, table.RowCount).Select(row => string.Join('|', Enumerable.Range(0, table.CellsIn(row)).Select(col => table.GetVar(col, row))))));
    }

    sealed class Importer : BaseGameBalanceImporter
    {
        public ImportConstraintEnum Allowed = ImportConstraintEnum.EditorOnly;
        public string Taken = "";

        public override string BaseOutputPath => "Data/";

        public override ImportConstraintEnum ImportConstraints => Allowed;

        protected override void DoImport(GoogleTableTool tool, Sheet sheet)
        {
            var data = tool.GetTableData(sheet);
            if (data.GetVar(0, 0) == "bad")
            {
                TableError(9, 27, "is bad");
                throw new InvalidDataException("Nothing was imported.");
            }
            Taken = $"{sheet.Title}: {data.GetVar(1, 0)}";
        }
    }

    [Fact]
    public async Task An_import_ends_with_what_has_become_of_it()
    {
        var importer = new Importer { Name = "prices", SpreadSheetID = Path.Combine(DataFolders.Player, "prices.tsv") };
        Directory.CreateDirectory(DataFolders.Player);
        File.WriteAllText(importer.SpreadSheetID, "a\tb");
        await importer.ImportAsync();
        Assert.Equal("prices: b", importer.Taken);

        File.WriteAllText(importer.SpreadSheetID, "bad");
        Assert.Equal("Nothing was imported.", (await Assert.ThrowsAsync<InvalidDataException>(() => importer.ImportAsync())).Message);
        Assert.Contains("Table[AB10]: is bad", Errors);

        await Assert.ThrowsAsync<TaskCanceledException>(() => importer.ImportAsync(new(canceled: true)));
        importer.Allowed = ImportConstraintEnum.RuntimeOnly;
        Assert.Equal("Unable to run prices in editor mode", (await Assert.ThrowsAsync<InvalidOperationException>(() => importer.ImportAsync())).Message);

        importer.UserOutputPath = "Balance//";
        Assert.Equal("Assets/Data/Balance/", importer.GetUserOutputPath());
    }

    sealed class Service : ISpreadsheetService
    {
        public IReadOnlyList<Sheet> GetSheets(string spreadsheetID) => [new(3, "first", 1, 1), new(4, "second", 1, 2)];

        public IReadOnlyList<IReadOnlyList<object?>> GetValues(string spreadsheetID, string range) => [[spreadsheetID, range, 1.5]];
    }

    [Fact]
    public async Task Whoever_has_signed_in_reads_the_sheet_that_he_wants()
    {
        var importer = new Importer { SpreadSheetID = "balance", GID = 4 };
        Assert.Contains("nobody can sign in", (await Assert.ThrowsAsync<IOException>(() => importer.ImportAsync())).Message);
        SpreadsheetService.SignIn = (_, _, _, _, _) => Task.FromResult<ISpreadsheetService>(new Service());
        Environment.SetEnvironmentVariable(SpreadsheetService.ClientVariable, "{}");
        try
        {
            await importer.ImportAsync();
            Assert.Equal("second: second", importer.Taken);
            importer.GID = 5;
            Assert.Equal("GoogleTableTool: import failed. Page not found!", (await Assert.ThrowsAsync<IOException>(() => importer.ImportAsync())).Message);
        }
        finally
        {
            SpreadsheetService.SignIn = null;
            Environment.SetEnvironmentVariable(SpreadsheetService.ClientVariable, null);
        }
    }

    [Fact]
    public void A_sheet_is_downloaded_as_text()
    {
        var address = $"http://127.0.0.1:{FreePort()}/";
        Environment.SetEnvironmentVariable(SpreadsheetService.AddressVariable, address);
        try
        {
            var reader = new TsvReader();
            Sheet? sheet = null;
            Answer(address, 200, "a\tb\r\n\n1,5\tY\tprice", () => reader.Execute(entries => sheet = entries[0], "id", 7));
            Assert.Equal(new(7, "", 3, 2), sheet);
            Assert.True(reader.MoveNextLine(3));
            Assert.Equal((1.5f, true, Head.Price, "none"), (reader.ReadFloat(), reader.ReadBool(), reader.ReadEnum<Head>(), reader.ReadString("none")));
            Assert.False(reader.MoveNextLine());
            Answer(address, 404, "gone", static () =>
                Assert.EndsWith("code: 404 body: gone", Assert.Throws<IOException>(static () => new TsvReader().Execute(static _ => Assert.Fail("There is no sheet."), "id", 7)).Message));
        }
        finally
        {
            Environment.SetEnvironmentVariable(SpreadsheetService.AddressVariable, null);
        }
    }

    static int FreePort()
    {
        using var listener = new System.Net.Sockets.TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }

    /// <summary>A spreadsheet service that knows one sheet.</summary>
    static void Answer(string address, int code, string body, Action ask)
    {
        using var server = new HttpListener();
        server.Prefixes.Add(address);
        server.Start();
        var answering = new Thread(() =>
        {
            var request = server.GetContext();
            var isRight = request.Request.RawUrl == "/spreadsheets/d/id/export?hl=en&exportFormat=tsv&gid=7";
            request.Response.StatusCode = isRight ? code : 400;
            request.Response.Close(Encoding.UTF8.GetBytes(body), willBlock: true);
        }) { IsBackground = true };
        answering.Start();
        ask();
        answering.Join(TimeSpan.FromSeconds(10));
    }
}
