/*
 * Checks that content files are searched for bindings whose path, type or method does not fit the
 * target they will get. Each test writes small XML files into a temporary content folder, runs
 * Assets.CheckAll through Check and compares the reported texts, including file and line. The
 * public classes at the top are the targets, rows and lists that this XML names. The content
 * folder is a static setting, so the constructor redirects it and Dispose puts it back.
 */
using System.IO;
using System.Linq;
using Binding;
using Binding.Base;
using Engine;

namespace Toolkit.Tests.Bindings;

public class CheckedWindow : BaseBindingBehaviourTarget
{
    public IntProperty Coins = new();
    /// <summary>
    /// Holds nothing, yet a path to it passes, since the check goes by the declared field.
    /// </summary>
    public StringProperty? Title = null;
    public Property<IEnumerable<CheckedRow>> Rows = new();
    public ListProperty<CheckedItem> Lines = new();
    /// <summary>
    /// A target inside the window: the path Price is accepted although the window itself has no
    /// such field.
    /// </summary>
    readonly CheckedRow _offer = new();

    public CheckedRow Offer => _offer;

    public void Close() { }

    /// <summary>
    /// Its parameter makes it unfit for a button, so naming it is reported as if it were not there.
    /// </summary>
    public void Open(int page) { }
}

public class CheckedRow : BaseBindingTarget
{
    public IntProperty Price = new();
}

/// <summary>The view of a row, which gets its data while the game runs.</summary>
public class CheckedRowView : BaseBindingBehaviourTarget, IDataBindingTarget
{
    public BoolProperty IsNew = new();
}

public class CheckedList : Behaviour, IContentCheck
{
    public SceneObject? Template;

    /// <summary>
    /// Names CheckedRow as the data type, without which the template alone does not tell what Price
    /// should be.
    /// </summary>
    public void CheckContent(Action<string> report) => BindingCheck.View(Template!, typeof(CheckedRow), report);
}

public class CheckedShop : BaseBindingBehaviourTarget
{
    public ListProperty<CheckedItem> Items = new();
    /// <summary>
    /// Fills its list with virtual rows, whose views differ from those of Items.
    /// </summary>
    public VirtualListProperty<CheckedDay> Days = new(null);
}

public class CheckedItem : BaseListElementData
{
    public IntProperty Price = new();
}

public class CheckedDay : VirtualListElementData
{
    public IntProperty Price = new();
}

/// <summary>A binding in a template that names nothing is found before anybody opens the window.</summary>
public sealed class BindingCheckTests : ToolkitTest, IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    readonly string _former = DataFolders.Content;

    public BindingCheckTests()
    {
        // The folder is called content because the reported paths begin with that name.
        DataFolders.Content = Path.Combine(_folder, "content");
        Directory.CreateDirectory(DataFolders.Content);
        // Content known from the former folder must not be used for this test; Dispose does the
        // same in the other direction.
        Assets.Forget();
    }

    public void Dispose()
    {
        DataFolders.Content = _former;
        Assets.Forget();
        // Comes last, when the setting no longer points into this folder.
        Directory.Delete(_folder, true);
    }

    static void Write(string name, string xml) => File.WriteAllText(Path.Combine(DataFolders.Content, name + ".xml"), xml);

    static string[] Check() => [.. Assets.CheckAll().Select(problem => problem.ToString())];

    [Theory]
    [InlineData("<TextBinding path='Coins'/>", null)]
    [InlineData("<TextBinding path='Title'/>", null)]                       // empty for now, but there
    [InlineData("<TextBinding path='Price'/>", null)]                       // of the target inside the window
    [InlineData("<TextBinding path='Coin'/>", "Label (TextBinding): no property \"Coin\"; near: \"Coins\"")]
    [InlineData("<TextBinding/>", "Label (TextBinding): it has no path")]
    [InlineData("<ListBinding path='Lines'/>", "Label (ListBinding): it shows nothing without \"elementPrefab\"")]
    [InlineData("<ColorBinding path='Coins'/>", "Label (ColorBinding): \"Coins\" is of type IntProperty, not ColorProperty")]
    [InlineData("<ImageSpriteBoolsBinding paths='Coins, Coins'/>", "Label (ImageSpriteBoolsBinding): \"Coins\" is named twice")]
    [InlineData("<ClickBinding path='Close'/>", null)]
    [InlineData("<ClickBinding path='Closed'/>", "Label (ClickBinding): no public method \"Closed\" without parameters; near: \"Close\"")]
    [InlineData("<ActionBinding path='Open'/>", "Label (ActionBinding): no public method \"Open\" without parameters")]
    public void A_name_is_checked_against_the_window(string component, string? problem)
    {
        Write("window", $"<Rect>\n<CheckedWindow/>\n<Rect name='Label'>\n{component}</Rect></Rect>");
        Assert.Equal(problem == null ? [] : [$"content/window.xml(4): {problem}"], Check());
    }

    [Fact]
    public void A_shared_piece_is_checked_where_it_is_used()
    {
        Write("piece", "<Rect>\n<TextBinding path='Coin'/></Rect>");
        // On its own the piece has no target above it, so there is nothing to compare the path
        // with.
        Assert.Empty(Check());
        Write("window", "<Rect><CheckedWindow/>\n<Use template='piece'/></Rect>");
        // The report names the piece, where the wrong path is written, and not the window that
        // uses it.
        Assert.Equal(["content/piece.xml(2): piece (TextBinding): no property \"Coin\"; near: \"Coins\""], Check());
    }

    [Fact]
    public void A_shared_button_needs_an_action_where_it_is_used_and_seen()
    {
        Write("close", "<Rect>\n<ActionBinding/></Rect>");
        // The inactive use may stay without a path, and the other one supplies it from outside, so
        // neither is reported.
        Write("window", "<Rect><CheckedWindow/><Use template='close' active='false'/><Use template='close'><ActionBinding path='Close'/></Use></Rect>");
        Assert.Empty(Check());
        Write("window", "<Rect><CheckedWindow/><Use template='close'/></Rect>");
        Assert.Equal(["content/close.xml(2): close (ActionBinding): it has no path, so \"window/close\" does nothing"], Check());
    }

    [Fact]
    public void The_view_of_a_row_is_checked_with_the_list_that_uses_it()
    {
        Write("row", "<Rect><CheckedRowView/><TextBinding path='Price'/><VisibilityBinding path='IsNew'/><TextBinding path='Prise'/></Rect>");
        // Without a list the type of the row data is unknown, so not even the misspelt Prise is
        // reported.
        Assert.Empty(Check());
        Write("window", "<Rect>\n<CheckedList template='row'/></Rect>");
        // The place given is the list in the window, followed by the template and the object
        // inside it. Price and IsNew pass, one through the data and one through the view.
        Assert.Equal(["content/window.xml(2): window (CheckedList): \"row\", row (TextBinding): no property \"Prise\"; near: \"Price\""], Check());
    }

    [Theory]
    [InlineData("<ListBinding path='Items' elementPrefab='row'/>", "CommonListElement")]
    [InlineData("<InfinityListBinding path='Items' elementSelectorComponent='.'/><ListBindingPrefabSelector><Nodes><Node><Descriptor prefab='row'/></Node></Nodes></ListBindingPrefabSelector>", "CommonListElement")]
    [InlineData("<InfinityGridListBinding path='Items' elementPrefab='row'/>", "CommonListElement")]
    [InlineData("<InfinityVirtualGridListBinding path='Days' elementPrefab='row'/>", "VirtualListElement")]
    public void Lists_know_what_their_rows_can_show(string list, string view)
    {
        Write("row", $"<Rect><{view}/><TextBinding path='Price'/><TextBinding path='Prise'/></Rect>");
        Write("window", $"<Rect><CheckedShop/>\n{list}</Rect>");
        // Exactly one problem means that Price was found in the element type of the list and only
        // Prise was not.
        string problem = Assert.Single(Check());
        // The component's name is left open because it differs from one list to the next.
        Assert.StartsWith("content/window.xml(2): window (", problem);
        Assert.EndsWith(": \"row\", row (TextBinding): no property \"Prise\"; near: \"Price\"", problem);
    }
}
