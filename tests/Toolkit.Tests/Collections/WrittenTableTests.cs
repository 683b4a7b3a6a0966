/*
 * Checks how dictionaries are read from XML content and how mistakes in them are reported. Each
 * test gets a temporary folder that the constructor makes the content folder; `Check` writes one
 * asset there and returns the problems found, and `Dispose` puts the former folder back. The
 * content folder is static state, so tests that change it must not overlap.
 */
using System.IO;
using Engine;
using Varnholt.Tools.Collections;

namespace Toolkit.Tests.Collections;

public enum Fruit { Apple, Pear, Plum }

public class Basket : Behaviour
{
    public EngineSerializedDictionary<Fruit, float> Prices = [];
    public EngineSerializedDictionary<int, Transform> Places = [];
    public EngineSerializedDictionary<string, Label> Labels = [];
    /// <summary>
    /// The demand for every key applies to a table that is written: the first test leaves this one
    /// out and gets no problem.
    /// </summary>
    [Authored(HasEveryKey = true)] public EngineSerializedDictionary<Fruit, string> Names = [];
}

[Authored]
public class Label
{
    public string Text = "";
    public Color Color;
}

/// <summary>Tables as content writes them, pair by pair.</summary>
public sealed class WrittenTableTests : ToolkitTest, IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    readonly string _former = DataFolders.Content;

    public WrittenTableTests() => DataFolders.Content = _folder;

    public void Dispose()
    {
        DataFolders.Content = _former;
        // Forgets the loaded assets along with the folder, so that the next test does not meet
        // this basket.
        Assets.Forget();
        Directory.Delete(_folder, true);
    }

    List<ContentProblem> Check(string tables)
    {
        // The line breaks matter: the tables start on the third line, which is the line number
        // expected of the reported mistakes. The child `Shelf` exists so that `Places` has
        // something to refer to.
        File.WriteAllText(Path.Combine(_folder, "basket.xml"), $"<Object>\n<Basket>\n{tables}\n</Basket>\n<Object name='Shelf'/></Object>");
        return Assets.CheckAll();
    }

    [Fact]
    public void A_table_holds_values_records_and_parts_of_the_scene()
    {
        Assert.Empty(Check("""
            <Prices><Entry key="Pear" value="2.5"/><Entry key="Apple" value="1"/></Prices>
            <Places><Entry key="3" value="Shelf"/></Places>
            <Labels><Entry key="sweet" text="Sweet!" color="#FF0000"/></Labels>
            """));
        var basket = Assets.Template("basket")!.Copy();
        var tables = basket.Get<Basket>()!;
        Assert.Equal(new Dictionary<Fruit, float> { [Fruit.Pear] = 2.5f, [Fruit.Apple] = 1 }, tables.Prices);
        // The reference leads into the copy's own child, not into the template's.
        Assert.Same(basket.Find("Shelf")!.Transform, tables.Places[3]);
        Assert.Equal(("Sweet!", Color.Red), (tables.Labels["sweet"].Text, tables.Labels["sweet"].Color));
    }

    /// <summary>
    /// The last row leaves out only `Plum`, so the message names the one missing key; its two
    /// entries stand out of enum order, which is no mistake.
    /// </summary>
    [Theory]
    [InlineData("<Prices><Entry value='1'/></Prices>", "an entry needs a \"key\"")]
    [InlineData("<Prices><Entry key='Pear' value='1'/><Entry key='Pear' value='2'/></Prices>", "there is another entry for \"Pear\"")]
    [InlineData("<Prices><Entry key='Paer' value='1'/></Prices>", "key: \"Paer\" is no Fruit; near: \"Pear\"")]
    [InlineData("<Prices><Entry key='Pear' value='much'/></Prices>", "Entry: The input string 'much' was not in a correct format.")]
    [InlineData("<Places><Entry key='3'/></Places>", "the entry for \"3\" needs a value")]
    [InlineData("<Prices keys='Pear' values='1'/>", "a table is written pair by pair: <Entry key=… value=…/>")]
    [InlineData("<Names><Entry key='Pear' value='Bert'/><Entry key='Apple' value='Eve'/></Names>", "there is no entry for \"Plum\"")]
    public void A_mistake_in_a_table_is_told_with_its_line(string table, string message)
    {
        var problems = Check(table);
        // Only the first problem is compared; a row may cause further ones.
        Assert.Equal((3, message), (problems[0].Line, problems[0].Text));
    }
}
