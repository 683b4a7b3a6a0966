/*
 * Writes small XML files into a temporary content folder, loads them through Assets and checks the
 * objects built or the exact messages reported. The small classes at the top are what the XML
 * names: components, records and assets with the field types that need reading. Each test calls
 * Write first and loads afterwards. Loading leaves its complaints in Errors, while Assets.CheckAll
 * goes through the content and returns its problems as a list. The content folder is a static
 * setting, so the constructor redirects it and Dispose puts it back.
 */
using System.IO;
using System.Linq;

namespace Engine.Tests;

[Authored]
public class TestNode
{
    public string Name = "";
    public int Value;
    public Transform? Target;
}

public class TestPart : Behaviour
{
    /// <summary>
    /// A private field can be written in content once it is marked; its attribute drops the
    /// underscore and reads path.
    /// </summary>
    [Authored] string _path = "";
    public Transform? Target;
    public List<TestNode> Nodes = [];
    public float[] Numbers = [];
    public Transform?[] Lamps = [];
    public SceneObject? Template;
    public TestSettings? Settings;
    public Color Tint = Color.White;
    public string Path => _path;
}

/// <summary>
/// Dish is not nullable, so content has to fill it in; a slot without one is reported.
/// </summary>
[Authored]
public sealed class TestSlot
{
    public Transform Dish = null!;
}

public sealed class TestMachine : Behaviour
{
    /// <summary>
    /// Required, because its type is not nullable, whereas _lid may stay empty without a report.
    /// The null! only quiets the compiler.
    /// </summary>
    [Authored] Transform _waiterPoint = null!;
    [Authored] Transform? _lid = null;
    public List<TestSlot> Slots = [];
    public bool IsWhole => _waiterPoint != null && _lid == null;
}

/// <summary>
/// Needing a TestPart means that one already exists before content writes its own; a test below
/// depends on that.
/// </summary>
[Requires(typeof(TestPart))]
public class TestSign : Behaviour, IContentCheck
{
    public string Path = "";

    /// <summary>
    /// The empty default counts as wrong too, so a sign written without a path is reported.
    /// </summary>
    public void CheckContent(Action<string> report)
    {
        if (Path != "right")
            report($"\"{Path}\" is wrong");
    }
}

public class TestSettings : Asset
{
    public int Lives = 5;
    public TestSettings? Other;
}

public class TestHouse : TestSettings
{
    public float[] Rents = [];
}

/// <summary>
/// Throws while loading, to show that the exception's message ends up in a report with the file's
/// place.
/// </summary>
public class TestStubborn : Asset
{
    protected internal override void OnLoad() => throw new InvalidOperationException("no");
}

public sealed class ContentTests : EngineTest
{
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    readonly string _former = DataFolders.Content;

    public ContentTests()
    {
        DataFolders.Content = _folder;
        // Drops what was loaded before, so that equal paths such as "a" or "x" in other tests are
        // read anew from this folder.
        Assets.Forget();
    }

    /// <summary>
    /// The former folder is set again before the temporary one is deleted, so the setting does not
    /// point to a folder that is gone.
    /// </summary>
    public override void Dispose()
    {
        DataFolders.Content = _former;
        base.Dispose();
        Directory.Delete(_folder, true);
    }

    /// <summary>
    /// Takes the path as content names it, without the extension, and makes the subfolders on the
    /// way.
    /// </summary>
    void Write(string path, string xml)
    {
        var file = Path.Combine(_folder, path + ".xml");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, xml);
    }

    [Fact]
    public void A_template_is_read_with_its_references_records_and_styles()
    {
        // The two settings name each other, so loading has to cope with a circle; going from a to
        // b and back must end at the same object.
        Write("settings/a", "<TestSettings lives='3' other='settings/b'/>");
        Write("settings/b", "<TestSettings other='settings/a'/>");
        // The style gives both a tint and a path. The part that uses it writes its own path, which
        // wins, and keeps the red.
        Write("styles/main", "<Styles><TestPart name='red' tint='#FF0000' path='styled'/></Styles>");
        Write("templates/row", "<Rect size='10 20'/>");
        Write("templates/window", """
            <Rect fill="5 10 15 20" pivot="0 0">
              <TestPart style="red" path="_caption" target="Inner" numbers="1, 2.5" template="templates/row" settings="settings/a">
                <Nodes>
                  <Node name="one" value="1" target="Inner/Deep"/>
                  <Node name="two" value="2"/>
                </Nodes>
              </TestPart>
              <Rect name="Inner" anchor="top left" size="4 4"><Object name="Deep" position="1 2"/></Rect>
            </Rect>
            """);

        // The checks run on a copy, whose references have to lead to the copy's own children and
        // not to those of the template.
        var copy = Assets.Load<TestPart>("templates/window")!.SceneObject.Copy();
        var part = copy.Get<TestPart>()!;

        Assert.Empty(Errors);
        Assert.Equal("window", copy.Name);
        Assert.Equal("_caption", part.Path);
        Assert.Equal(Color.Red, part.Tint);
        Assert.Equal([1f, 2.5f], part.Numbers);
        Assert.Same(copy.Find("Inner")!.Transform, part.Target);
        Assert.Same(copy.Find("Inner/Deep")!.Transform, part.Nodes[0].Target);
        Assert.Equal(2, part.Nodes[1].Value);
        Assert.True(part.Template!.IsTemplate);
        Assert.Equal(3, part.Settings!.Lives);
        Assert.Same(part.Settings, part.Settings.Other!.Other);
        var rect = (RectTransform)copy.Transform;
        // The fill is read as left, top, right, bottom: 5 10 15 20 gives a lower left corner of
        // (5, 20) and an upper right one of (-15, -10), where inward is negative.
        Assert.Equal(new Vector2(5, 20), rect.OffsetMin);
        Assert.Equal(new Vector2(-15, -10), rect.OffsetMax);
    }

    /// <summary>
    /// Inside Use, a component that the template already has is changed and not added, and fields
    /// left unsaid keep their values: numbers stays 1. In leads to a child by its path, and an
    /// object written there is added.
    /// </summary>
    [Fact]
    public void A_used_template_is_changed_only_where_asked()
    {
        Write("templates/button", "<Rect size='10 20'><TestPart path='a' numbers='1'/><Rect name='Label'><TestPart path='b'/></Rect></Rect>");
        Write("templates/window", """
            <Rect>
              <Use template="templates/button" name="Play" position="3 4">
                <TestPart path="c"/>
                <In path="Label"><TestPart path="d"/><Object name="New"/></In>
              </Use>
            </Rect>
            """);
        var play = Assets.Template("templates/window")!.Find("Play")!;
        Assert.Empty(Errors);
        Assert.Equal("c", play.Get<TestPart>()!.Path);
        Assert.Equal([1f], play.Get<TestPart>()!.Numbers);
        Assert.Equal("d", play.Find("Label")!.Get<TestPart>()!.Path);
        Assert.NotNull(play.Find("Label/New"));
        Assert.Equal(new Vector2(10, 20), ((RectTransform)play.Transform).SizeDelta);
        // The changes belong to the place of use; the button template itself must stay as it was.
        Assert.Equal("a", Assets.Load<TestPart>("templates/button")!.Path);
    }

    [Theory]
    [InlineData("<Object>\n<TestPrt/></Object>", "content/x.xml(2): no component \"TestPrt\"; near: \"TestPart\"")]
    [InlineData("<Object><TestPart pth=''/></Object>", "content/x.xml(1): TestPart has no field \"pth\"; near: \"path\"")]
    [InlineData("<Object><TestPart\ntint='#12'/></Object>", "content/x.xml(2): tint: \"#12\" is no colour; write #RRGGBB or #RRGGBBAA")]
    [InlineData("<Object name='Top'><TestPart target='Tip'/></Object>", "content/x.xml(1): no object and no template \"Tip\"; near: \"Top\"")]
    [InlineData("<Object><TestPart settings='nothing'/></Object>", "content/x.xml(1): no TestSettings \"nothing\"")]
    [InlineData("<Object><Use template='x'/></Object>", "content/x.xml(1): no template \"x\"")]
    [InlineData("<NavigationGraph><Point at='x'/></NavigationGraph>", "content/x.xml(1): at: The input string 'x' was not in a correct format.")]
    [InlineData("<NavigationGraph><Point name='a' at='0 0 0' links='b'/><Point name='b' at='1 0 0'/>\n<Point name='c' at='2 0 0'/></NavigationGraph>",
        "content/x.xml(2): no way leads from \"c\" to \"a\"; let its \"links\" name a point of that part")]
    [InlineData("<Rect anchor=''/>", "content/x.xml(1): anchor: \"\" has 0 numbers, not 2 to 4")]
    [InlineData("<TestStubborn/>", "content/x.xml(1): it cannot be read: no")]
    [InlineData("<TestSettings like='y'/>", "content/x.xml(1): there is no \"y\" to be like; near: \"x\"")]
    [InlineData("<TestSettings like='x'/>", "content/x.xml(1): it is like itself in the end")]
    [InlineData("<Object><Use template='x' size='2'/></Object>", "content/x.xml(1): no template \"x\"")]
    [InlineData("<Object><Parameters size='2'/><TestPart numbers='{size}'/></Object>", "content/x.xml(1): a parameter cannot be called \"size\": that is said of every copy")]
    [InlineData("<SoundEvents><Events><Event path='a'/>\n<Event path='a'/></Events></SoundEvents>", "content/x.xml(2): there is another event \"a\"")]
    [InlineData("<TestSetings/>", "content/x.xml(1): no asset class \"TestSetings\"; near: \"TestSettings\"")]
    public void A_mistake_is_told_with_its_place_and_the_nearest_right_name(string xml, string message)
    {
        Write("x", xml);
        var found = Assert.Single(Assets.CheckAll()).ToString();
        // The temporary folder has a random name, which is replaced so that messages can be
        // compared word for word.
        Assert.Equal(message, found.Replace(Path.GetFileName(_folder) + "/", "content/"));
    }

    /// <summary>
    /// The clear file is loaded first, while Errors must still be empty. The doubtful one then gets
    /// no component at all instead of either of the two.
    /// </summary>
    [Fact]
    public void A_name_that_two_components_share_is_written_with_its_namespace()
    {
        Write("doubt", "<Object><PriceView/></Object>");
        Write("price", "<Object><Shop.PriceView/><Street.PriceView/></Object>");
        Assert.Equal(2, Assets.Template("price")!.GetAll<Behaviour>().Count);
        Assert.Empty(Errors);
        Assert.Null(Assets.Template("doubt")!.Get<Behaviour>());
        Assert.EndsWith("no component \"PriceView\"; write \"Shop.PriceView\" or \"Street.PriceView\"", Assert.Single(Errors));
        Assert.Contains($"2 components are called \"PriceView\": {typeof(Shop.PriceView)}, {typeof(Street.PriceView)}; rename all but one", ContentTypes.FindClashes());
    }

    /// <summary>
    /// A nested class does the work of a namespace here: content names the component by the last
    /// two parts of its type.
    /// </summary>
    static class Shop
    {
        public sealed class PriceView : Behaviour;
    }

    static class Street
    {
        public sealed class PriceView : Behaviour;
    }

    /// <summary>
    /// The chain runs from c over b to a. Lives comes from the nearest that sets it, 4 from b, and
    /// a written list replaces the inherited one instead of adding to it. The other of a names c,
    /// so c inherits a reference to itself while it is being loaded.
    /// </summary>
    [Fact]
    public void An_asset_says_only_in_what_it_differs_from_those_it_is_like()
    {
        Write("a", "<TestHouse lives='3' other='c'><Rents><Rent value='1'/><Rent value='2'/></Rents></TestHouse>");
        Write("b", "<TestHouse like='a' lives='4'/>");
        Write("c", "<TestHouse like='b' rents='5'/>");
        var house = Assets.Load<TestHouse>("c")!;
        Assert.Equal(4, house.Lives);
        Assert.Same(house, house.Other);
        Assert.Equal([5f], house.Rents);
        Assert.Equal([1f, 2f], Assets.Load<TestHouse>("b")!.Rents);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Parameters holds defaults, which may be built from one another, and attributes on Use
    /// replace them. Names that nobody declares, such as {other}, stay in the text as they are.
    /// </summary>
    [Fact]
    public void A_template_leaves_open_what_its_users_fill_in()
    {
        Write("sign", """
            <Object>
              <Parameters words="Hello" width="2" both="{words} {width}"/>
              <TestPart path="{both} {other}" numbers="1, {width}"/>
              <Object name="{words}"/>
            </Object>
            """);
        Write("street", """
            <Object>
              <Parameters end="!"/>
              <Use template="sign" name="First"/>
              <Use template="sign" name="Second" words="Bye{end}" position="3 4"><TestPart numbers="9"/></Use>
            </Object>
            """);
        Write("town", "<Use template='street' end='?'/>");
        var town = Assets.Template("town")!;
        Assert.Empty(Errors);
        Assert.Equal("Hello 2 {other}", town.Find("First")!.Get<TestPart>()!.Path);
        var second = town.Find("Second")!;
        // The value passes through two levels: town sets end to "?", street puts it into
        // "Bye{end}", and sign builds both from that and its own width of 2.
        Assert.Equal("Bye? 2 {other}", second.Get<TestPart>()!.Path);
        Assert.Equal([9f], second.Get<TestPart>()!.Numbers);
        Assert.NotNull(second.Find("Bye?"));
        Assert.Equal(new Vector3(3, 4, 0), second.Transform.LocalPosition);
        // Loaded by itself, street falls back on its own default "!", so the value from town has
        // not stuck to it.
        Assert.NotNull(Assets.Template("street")!.Find("Second/Bye!"));
    }

    /// <summary>
    /// The default in a is a right colour, so only the value from b fails. The message names the
    /// line where the value is used and then the line that supplied it.
    /// </summary>
    [Fact]
    public void A_wrong_value_for_a_template_is_told_with_who_wrote_it()
    {
        Write("a", "<Object>\n<Parameters tint='#FFFFFF'/>\n<TestPart tint='{tint}'/></Object>");
        Write("b", "<Object>\n<Use template='a' tint='rde'/></Object>");
        Assert.Equal("a.xml(3): tint: \"rde\" is no colour; write #RRGGBB or #RRGGBBAA (for b.xml, line 2)", Assert.Single(Problems()));
    }

    /// <summary>
    /// Cuts the random folder name out of the messages, which then begin with the file.
    /// </summary>
    IEnumerable<string> Problems() => Assets.CheckAll().ConvertAll(p => p.ToString().Replace(Path.GetFileName(_folder) + "/", ""));

    /// <summary>
    /// The sign's own mistake is told once, at sign.xml, though user.xml copies it twice. The path
    /// "left" is a new mistake, and is told at the line that wrote it.
    /// </summary>
    [Fact]
    public void Mistakes_that_only_a_component_knows_are_reported_once_where_it_is_written()
    {
        Write("sign", "<Rect>\n<Rect name='Inner'>\n<TestSign/></Rect></Rect>");
        Write("user", "<Rect>\n<Use template='sign'/>\n<Use template='sign'>\n<In path='Inner'>\n<TestSign path='left'/></In></Use></Rect>");
        Assert.Equal(["sign.xml(3): Inner (TestSign): \"\" is wrong", "user.xml(5): Inner (TestSign): \"left\" is wrong"], Problems());
    }

    /// <summary>
    /// A missing field is told at its component, a missing one in a record at the record's line.
    /// The shop adds no report of its own: its first machine is given the point, and what the
    /// second lacks is already told in machine.xml.
    /// </summary>
    [Fact]
    public void Whatever_a_component_cannot_do_without_is_asked_for_where_the_component_is_written()
    {
        Write("machine", """
            <Object>
            <TestMachine>
            <Slots><Slot dish="Tray"/>
            <Slot/></Slots></TestMachine>
            <Object name="Tray"/></Object>
            """);
        Write("shop", "<Object><Use template='machine'><TestMachine waiterPoint='Tray'/></Use><Use template='machine'/></Object>");
        var found = Assets.CheckAll().ConvertAll(p => p.ToString().Replace(Path.GetFileName(_folder) + "/", ""));
        Assert.Equal(["machine.xml(2): machine (TestMachine): it needs \"waiterPoint\"", "machine.xml(4): machine (TestMachine): it needs \"Dish\""], found);
        Assert.True(Assets.Template("shop")!.GetInChildren<TestMachine>(true)!.IsWhole);
    }

    /// <summary>
    /// TestSign brings a TestPart with it. The first one written has to fill that part and the
    /// second has to add another, which makes two and not three.
    /// </summary>
    [Fact]
    public void A_component_that_another_one_needed_first_is_still_written_once()
    {
        Write("sign", "<Object><TestSign path='right'/><TestPart path='a'/><TestPart path='b'/></Object>");
        Assert.Equal(["a", "b"], Assets.Template("sign")!.GetAll<TestPart>().ConvertAll(p => p.Path));
    }

    [Fact]
    public void A_broken_file_is_reported_and_nothing_is_loaded()
    {
        Write("x", "<Object><TestPart></Object>");
        Assert.Null(Assets.Template("x"));
        Assert.Contains("(1): ", Assert.Single(Errors));
    }

    /// <summary>
    /// Items are split at commas or semicolons, and an empty one or "none" becomes null. So "none;
    /// a;" gives null, a, null, which is joined as "-a-".
    /// </summary>
    [Theory]
    [InlineData("", "")]
    [InlineData("b", "b")]
    [InlineData("a, ,b", "a--b")]
    [InlineData("none; a;", "-a-")]
    public void An_item_that_is_left_out_keeps_its_place_in_the_list(string lamps, string expected)
    {
        Write("room", $"<Object><TestPart lamps='{lamps}'/><Object name='a'/><Object name='b'/></Object>");
        Assert.Equal(expected, string.Join('-', Assets.Template("room")!.Get<TestPart>()!.Lamps.Select(l => l?.Name)));
    }

    /// <summary>
    /// Covers a path that climbs out and one that is absolute. Looking for an asset answers null,
    /// whereas asking for the file throws.
    /// </summary>
    [Theory]
    [InlineData("../secret")]
    [InlineData("/etc/passwd")]
    public void A_path_cannot_leave_the_content_folder(string path)
    {
        Assert.Null(Assets.Find<Asset>(path));
        Assert.Throws<IOException>(() => DataFolders.ContentFile(path));
    }
}
