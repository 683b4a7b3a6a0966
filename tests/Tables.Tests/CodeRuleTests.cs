using System.Collections.Immutable;
using System.Linq;
using System.Threading;
using Compiler;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Text;

namespace Tables.Tests;

/// <summary>What the build says about code. "" stands for nothing.</summary>
public sealed class CodeRuleTests
{
    static readonly string _longWord = new('x', 140);

    sealed class Floors(string text) : AdditionalText
    {
        public override string Path => "src/Game/Floors.txt";

        public override SourceText GetText(CancellationToken token = default) => SourceText.From(text);
    }

    static async Task<string> Check(DiagnosticAnalyzer rule, string code, string floors = "", params string[] otherFiles)
    {
        var compilation = CSharpCompilation.Create("code", [.. otherFiles.Prepend(code).Select(static file => CSharpSyntaxTree.ParseText(file))], [MetadataReference.CreateFromFile(typeof(object).Assembly.Location)]);
        var options = new AnalyzerOptions(ImmutableArray.Create<AdditionalText>(new Floors(floors)));
        var found = await compilation.WithAnalyzers([rule], options).GetAnalyzerDiagnosticsAsync();
        return string.Join(' ', found.Select(static problem => problem.Id));
    }

    [Theory]
    [InlineData("(a, b) = (1, 2);", "")]
    [InlineData("(a, b, c) = (1, 2, 3);", "HOUSE2")]
    [InlineData("(a, b, c) = (b, c, a);", "")]   // they change places
    [InlineData("a = b = 1;", "")]
    [InlineData("if ((a = 1) > 0) { }", "HOUSE2")]
    [InlineData("Take(a = 1);", "HOUSE2")]
    [InlineData("while ((a = Take(1)) > 0) { }", "")]   // reads until the end
    [InlineData("if (Take(1) is var taken) { }", "HOUSE2")]
    [InlineData("if (Take(1) is > 0 and var taken) { }", "")]
    [InlineData("a = b > 0 ? 1 : c > 0 ? 2 : 3;", "")]
    [InlineData("a = b > 0 ? 1\n : c > 0 ? 2 : 3;", "HOUSE2")]
    public async Task One_statement_does_one_thing(string statement, string found) =>
        Assert.Equal(found, await Check(new PlainCodeAnalyzer(), $"class Guest {{ int a, b, c; int Take(int count) => count; void Eat() {{\n{statement}\n}} }}"));

    [Theory]
    [InlineData("// ", "HOUSE3")]
    [InlineData("// https://", "")]   // links cannot be broken
    public async Task Lines_are_short(string beginning, string found)
    {
        Assert.Equal(found, await Check(new PlainCodeAnalyzer(), beginning + _longWord));
        Assert.Equal("", await Check(new PlainCodeAnalyzer(), (beginning + _longWord)[..140]));
    }

    [Theory]
    [InlineData("/// <summary>Guests in the restaurant.</summary>", "int count;", "")]
    [InlineData("/// <summary>Of all who are there.</summary>", "int count;", "HOUSE4")]
    [InlineData("/// <summary>\n/// Of all who are there.\n/// </summary>", "int count;", "HOUSE4")]
    [InlineData("/// <summary>Often wrong.</summary>", "int count;", "")]
    [InlineData("/// <summary>One guest.</summary>", "int count;", "")]
    [InlineData("/// <summary>One of them.</summary>", "int count;", "HOUSE4")]
    [InlineData("/// <summary>The door is open.</summary>", "bool isOpen;", "HOUSE4")]
    [InlineData("/// <summary>True while the door is open.</summary>", "bool isOpen;", "")]
    [InlineData("/// <summary>\n/// Whether the door is open.\n/// </summary>", "bool IsOpen => true;", "")]
    [InlineData("/// <summary>The door can be opened.</summary>", "bool CanOpen() => true;", "HOUSE4")]
    [InlineData("/// <summary>Opens the door.</summary>", "bool Open() => true;", "")]   // tells whether it worked
    public async Task A_summary_can_be_read_alone(string summary, string member, string found) =>
        Assert.Equal(found, await Check(new PlainCodeAnalyzer(), $"class Door {{\n{summary}\n{member}\n}}"));

    [Theory]
    [InlineData("Clients", "Room room;", "")]
    [InlineData("Clients", "Window window;", "HOUSE1")]
    [InlineData("Clients", "int size = Services.Screen.Front.Size;", "HOUSE1")]   // of a type that is not named
    [InlineData("World", "Window first; Window second;", "HOUSE1")]      // says it once
    [InlineData("Ui.Level", "Room room;", "")]
    public async Task A_folder_uses_none_above_it(string folder, string members, string found)
    {
        var user = $"using Game.Ui; using Game.World.Rooms; namespace Game.{folder} {{ class Guest {{ {members} }} }}";
        Assert.Equal(found, await Check(new FolderOrderAnalyzer(), user, "Config Models\nClients World\nUi",
            "namespace Game.World.Rooms { class Room { } }", "namespace Game.Ui { class Window { public int Size; } }",
            "namespace Services { class Screen { public static Game.Ui.Window Front; } }"));
    }
}
