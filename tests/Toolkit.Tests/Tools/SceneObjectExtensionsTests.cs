/*
 * Checks the extension methods that copy, search, destroy, measure and move scene objects, on
 * small hierarchies that each test builds for itself. Tree turns slash-separated paths into nested
 * objects, while Guest and Door are components to copy, to search for and to stop at. Guest also
 * counts its wakes in a static field, which shows when the code on a copy first runs.
 */
using System.Linq;
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class SceneObjectExtensionsTests : ToolkitTest
{
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void A_copy_is_switched_on_or_off_whatever_its_template_is(bool template, bool activated)
    {
        var original = new SceneObject("Guest");
        original.SetActive(template);

        var copy = original.Spawn(activated)!;

        // The pair also proves that spawning leaves the template's own state unchanged.
        Assert.Equal((template, activated), (original.ActiveSelf, copy.ActiveSelf));
    }

    [Fact]
    public void Nothing_on_a_copy_runs_before_it_is_switched_on()
    {
        var template = new SceneObject("Guest").Add<Guest>();
        // The count is static and the template is active, so any wake of its own Guest is wiped
        // out before the copy is made.
        Guest.Woken = 0;

        var copy = template.Spawn<Guest>(activated: false)!;
        Assert.Equal(0, Guest.Woken);

        copy.SceneObject.SetActive(true);
        Assert.Equal(1, Guest.Woken);
    }

    [Fact]
    public void A_copy_has_its_place_under_its_parent_or_in_the_world()
    {
        var template = new SceneObject("Guest");
        template.Transform.LocalPosition = new Vector3(1, 0, 0);
        var room = new SceneObject("Room").Transform;
        room.Position = new Vector3(10, 0, 0);

        // Without a position the copy keeps the template's local place: 10 + 1 = 11 in the world.
        // The position given to the other call counts in the world, so 5 stays 5 although the room
        // stands at 10.
        var below = template.Spawn(room, true)!;
        var placed = template.Transform.Spawn<Guest>(new Vector3(5, 0, 0), Quaternion.Identity, room, true)!;

        Assert.Equal(11, below.Transform.Position.X);
        Assert.Equal(5, placed.Transform.Position.X);
        Assert.Same(room, placed.Transform.Parent);
    }

    [Fact]
    public void Without_a_living_template_there_is_no_copy()
    {
        var template = new SceneObject("Guest");
        template.DestroyNow();

        // Extension methods can be called on null and on destroyed objects; they answer with null
        // or an empty list and do not throw.
        Assert.Null(template.Spawn(true));
        Assert.Null(((SceneObject?)null).Spawn<Guest>(true));
        Assert.Null(template.GetOrAddComponent<Guest>());
        Assert.Empty(template.GetAllChildrensRecursively());
    }

    [Fact]
    public void Objects_are_listed_with_what_is_below_them()
    {
        var a = Tree("A", "B/C", "D");

        // Depth first: C, below B, comes before D, and the starting object is not listed.
        Assert.Equal(["B", "C", "D"], a.GetAllChildrensRecursively().Select(o => o.Name));
        Assert.Equal("A/B/C", a.FindChildWithName("B/C")!.GetFullPath());
    }

    [Theory]
    [InlineData(2, "0 1")]
    [InlineData(5, "0 1 2 3 4")]
    [InlineData(0, "")]
    public void The_first_children_can_be_spared(int spared, string left)
    {
        var root = Tree("Root", "0", "1", "2", "3", "4").Transform;

        // Spares children from the front: with 2 of 5, "0" and "1" stay. Sparing as many as there
        // are destroys none.
        root.DestroyAllChildren(spared);
        GameLoop.Tick(0.02);

        Assert.Equal(left, string.Join(' ', root.GetAllChildrenEnumerable().Select(t => t.Name)));
    }

    [Fact]
    public void Only_objects_of_one_layer_change_to_another()
    {
        var root = Tree("Root", "Child/Grandchild");
        root.Find("Child/Grandchild")!.Layer = 5;

        // The walk passes through objects of other layers, so the grandchild is reached though its
        // parent does not match.
        root.ReplaceLayerRecursively(5, 8);

        Assert.Equal([0, 0, 8], new[] { root, root.Find("Child")!, root.Find("Child/Grandchild")! }.Select(o => o.Layer));
    }

    [Fact]
    public void A_search_can_stop_at_a_kind_of_component()
    {
        var root = Tree("Root", "Open/Inner", "Closed/Inner");
        root.Add<Guest>();
        var stop = root.Find("Closed")!.Add<Guest>();
        root.Find("Closed")!.Add<Door>();
        root.Find("Closed/Inner")!.Add<Guest>();
        var inner = root.Find("Open/Inner")!.Add<Guest>();

        // The start itself is left out. An object with a Door still gives its own Guest, but the
        // search goes no deeper, so Closed/Inner is missing.
        Assert.Equal([inner, stop], root.GetComponentsStrictInChildren<Guest>(typeof(Door)));

        var roots = new List<Guest>();
        // Each branch ends at its first Guest, so the one on Closed hides the one below it, here
        // without any help from the Door.
        root.Transform.GetChildInterfacedComponentRoots(roots);
        Assert.Equal([inner, stop], roots);
        // The strict search begins above the object: Closed/Inner gets the Guest of Closed and not
        // its own, and the root, with nothing above it, gets null.
        Assert.Same(stop, root.Find("Closed/Inner")!.GetComponentStrictInParent<Guest>());
        Assert.Null(root.GetComponentStrictInParent<Guest>());
    }

    [Fact]
    public void A_rectangle_grows_around_its_pivot_whatever_its_anchors()
    {
        var parent = (RectTransform)new SceneObject("Window", null, typeof(RectTransform)).Transform;
        parent.SetSize(new Vector2(400, 400));
        // The cast relies on a child of a RectTransform getting a RectTransform too.
        var panel = (RectTransform)new SceneObject("Panel", parent).Transform;
        (panel.AnchorMin, panel.AnchorMax, panel.Pivot) = (Vector2.Zero, Vector2.One, new Vector2(0, 1));
        var corners = new Vector3[4];
        panel.GetWorldCorners(corners);
        // The upper left corner is also the pivot (0, 1), the one point that must stay put while
        // the size changes. The anchors span the whole parent, so the size cannot be taken apart
        // from its 400 by 400.
        var upperLeft = corners[1];

        RectTransformExtensions.SetSize(panel, new Vector2(50, 20));

        panel.GetWorldCorners(corners);
        Assert.Equal(upperLeft, corners[1]);
        Assert.Equal((50, 20), (panel.GetWidth(), panel.GetHeight()));
    }

    [Fact]
    public void Places_change_one_coordinate_at_a_time()
    {
        var parent = new SceneObject("Parent").Transform;
        parent.Position = new Vector3(10, 10, 10);
        var child = new SceneObject("Child");
        parent.AddChildResetPRS(child, new Vector3(1, 2, 3));

        // SetX works in the world: 0 under a parent at 10 is -10 locally. ShiftLocalY adds to the
        // local 2 and gives 7; z stays 3.
        child.Transform.SetX(0);
        child.Transform.ShiftLocalY(5);
        Assert.Equal(new Vector3(-10, 7, 3), child.Transform.LocalPosition);

        child.AlignAs(parent);
        Assert.Equal(parent.Position, child.Transform.Position);
    }

    static SceneObject Tree(string name, params string[] paths)
    {
        var root = new SceneObject(name);
        foreach (string path in paths)
        {
            var at = root;
            // Find reuses a child that is already there, so paths with a common beginning share
            // that branch.
            foreach (string part in path.Split('/'))
                at = at.Find(part) ?? new SceneObject(part, at.Transform);
        }
        return root;
    }

    sealed class Guest : Behaviour
    {
        public static int Woken;

        protected override void OnWake() => Woken++;
    }

    sealed class Door : Behaviour;
}
