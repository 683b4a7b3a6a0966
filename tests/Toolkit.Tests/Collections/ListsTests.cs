/*
 * Checks the list types: a linked list with insertion at a node or element, a list that removes by
 * swapping, a chunked list, and two views that show a collection under its base type. Each test
 * works on its own small collection and compares the whole content after a series of changes, so
 * the order of the calls decides the expected result.
 */
using System.Linq;
using Varnholt.Tools;
using Varnholt.Tools.Collections;

namespace Toolkit.Tests.Collections;

public class ListsTests
{
    static LinkedListWithInsert<string> Linked(params string[] items)
    {
        var list = new LinkedListWithInsert<string>();
        foreach (var item in items)
            list.AddLast(item);
        return list;
    }

    [Fact]
    public void Elements_are_inserted_where_a_node_or_an_element_says()
    {
        // Starting empty, b, a, d and c give a b c d. A null node appends e; a null element puts
        // a2 right after the first element; an unknown element appends f. Once d has left the
        // list, inserting after it appends g. The casts on null choose between the two overloads.
        var list = Linked();
        var b = list.AddLast("b");
        list.AddFirst("a");
        var d = list.InsertAfter("d", b);
        list.InsertAfter("c", b);
        list.InsertAfter("e", (LinkedListWithInsert<string>.ListNode?)null);
        list.InsertAfter("a2", (string?)null);
        list.InsertAfter("f", "unknown");
        d.Dispose();
        list.InsertAfter("g", d);

        Assert.Equal("a a2 b c e f g", string.Join(' ', list));
        Assert.Equal(7, list.Count);
        // Walking backwards adds a node to the list, so this has to come after the content and
        // count checks.
        Assert.Equal("g f e c b a2 a", string.Join(' ', Backwards(list)));
    }

    static IEnumerable<string> Backwards(LinkedListWithInsert<string> list)
    {
        // The added node gives a starting point at the end of the list; its own value is not
        // returned.
        var node = list.AddLast("end");
        while (node.Previous != null)
        {
            node = node.Previous;
            yield return node.Value;
        }
    }

    [Fact]
    public void A_node_leaves_its_list_once()
    {
        var list = Linked("a");
        var node = list.AddLast("b");

        Assert.True(node.TryDispose());
        Assert.False(list.Remove(node));
        Assert.Equal(1, list.Count);
        // An equal string that is another instance is not found, while the literal "a" is:
        // elements are compared by reference.
        Assert.False(list.Remove(new string('a', 1)));
        Assert.True(list.Remove("a"));
        Assert.Empty(list);
        // The list is empty by now, so "a" is unknown and c becomes the first element.
        list.InsertAfter("c", "a");
        list.AddLast("d");
        Assert.Equal(["c", "d"], list);
    }

    [Fact]
    public void A_walk_follows_the_links_as_they_are()
    {
        var list = Linked("a", "b");
        var last = list.AddLast("c");
        var walk = list.GetEnumerator();

        // The walk stands on a, so an element added before it is missed, while the removal of c
        // and the new last element are both noticed.
        walk.MoveNext();
        list.AddFirst("missed");
        last.Dispose();
        list.AddLast("seen");
        walk.MoveNext();
        Assert.True(walk.MoveNext());
        Assert.Equal("seen", walk.Current);
        // The walk stands on the element that is removed, so it ends there and does not reach what
        // is added afterwards. Reset starts again from the present first element.
        list.Remove("seen");
        list.AddLast("after the one that left");
        Assert.False(walk.MoveNext());
        Assert.False(walk.MoveNext());
        Assert.Null(walk.Current);
        walk.Reset();
        walk.MoveNext();
        Assert.Equal("missed", walk.Current);
    }

    [Fact]
    public void The_last_element_takes_the_place_of_a_removed_one()
    {
        var list = new ListWithSwapRemove<string>(["a", "b", "c", "b"]);

        // The last b moves into position 0, giving b b c. Removing "b" then takes the first match
        // and moves c there, giving c b; "none" changes nothing.
        list.RemoveBySwapAt(0);
        Assert.Equal(["b", "b", "c"], list);
        list.RemoveBySwap("b");
        list.RemoveBySwap("none");
        Assert.Equal(["c", "b"], list);
        list.RemoveBySwapAt(1);
        Assert.Throws<ArgumentOutOfRangeException>(() => list.RemoveBySwapAt(1));
        Assert.Equal(["c"], list);
        Assert.Throws<ArgumentOutOfRangeException>(() => new ListWithSwapRemove<int>().RemoveBySwapAt(-1));
    }

    [Fact]
    public void A_chunked_list_reads_and_writes_at_any_position()
    {
        // 130 is twice the 64 given here plus 2, so positions 63 and 64 lie on either side of the
        // first multiple of 64.
        using var list = new UnrolledLinkedList<int>(64);
        for (int i = 0; i < 130; i++)
            list.Add(i);
        list[64] = -1;

        Assert.Equal((63, -1, 0, 129), (list[63], list[64], list[0], list[129]));
        Assert.Equal(Enumerable.Range(0, 130).Select(i => i == 64 ? -1 : i), list);
        Assert.Throws<ArgumentOutOfRangeException>(() => list[130]);
        Assert.Throws<NotImplementedException>(() => ((IList<int>)list).Insert(0, 1));

        list.Clear();
        Assert.Empty(list);
        list.Add(7);
        Assert.Equal([7], list);
    }

    [Fact]
    public void An_array_is_shown_as_a_list_of_its_base_type()
    {
        string?[] array = ["a", "b"];
        // The view writes straight into the array. A value of the wrong type throws even when it
        // is merely searched for, and Add and Clear throw because an array has a fixed length.
        IList<object?> view = new CovariantIListWrapper<object, string>(array!)!;

        view[0] = null;
        Assert.Throws<InvalidCastException>(() => view[1] = 5);
        Assert.Throws<InvalidCastException>(() => view.Contains(5));
        Assert.Equal("CovariantIListWrapper> Add not allowed", Assert.ThrowsAny<Exception>(() => view.Add("c")).Message);
        Assert.ThrowsAny<Exception>(view.Clear);

        Assert.Equal(new string?[] { null, "b" }, array);
        Assert.Equal(1, view.IndexOf("b"));
        Assert.Equal([null, "b"], view);
        var copy = new object?[3];
        view.CopyTo(copy, 1);
        Assert.Equal([null, null, "b"], copy);
    }

    [Fact]
    public void A_list_is_changed_through_its_view()
    {
        List<string> source = ["a"];
        // Unlike the array's view, this one can grow and shrink its source: a, then a c, a b c,
        // and finally b c. The rejected 5 leaves the source as it was.
        IList<object> view = new CovariantIListAdapter<object, string>(source);

        view.Add("c");
        view.Insert(1, "b");
        view.Remove("a");
        Assert.Throws<InvalidCastException>(() => view.Add(5));

        Assert.Equal(["b", "c"], source);
        Assert.Equal(["b", "c"], view);
        Assert.Equal(1, view.IndexOf("c"));
    }
}
