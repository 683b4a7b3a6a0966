/*
 * Tests array helpers that treat null as an empty array and mostly return a result instead of
 * changing their argument. Three rules run through the tests: a call that changes nothing may
 * return the same instance, some positions are clamped while others are ignored or refused, and
 * filtering works with a shared static buffer. `Scratch` is an alias for the class that holds this
 * buffer.
 */
using System.Linq;
using Varnholt.Tools.ArrayExtensions;
using Scratch = Varnholt.Tools.ArrayExtensions.Tools;

namespace Toolkit.Tests.Tools;

public class ArrayExtensionsTests : ToolkitTest
{
    /// <summary>
    /// The declared type lets the compiler infer the element type, which a bare null could not
    /// give.
    /// </summary>
    static readonly int[]? Missing = null;

    /// <summary>
    /// Builds a new array at every call, so a test that changes one in place cannot affect another.
    /// </summary>
    static int[] Three() => [1, 2, 3];

    [Fact]
    public void A_missing_array_counts_as_an_empty_one()
    {
        Assert.Equal([7], Missing.Add(7));
        Assert.Equal([7], Missing.Insert(5, 7));
        Assert.Empty(Missing.Drop(0));
        Assert.Empty(Missing.RemoveAt(0));
        Assert.Empty(Missing.Filter(_ => true));
        Assert.Equal([0, 0], Missing.Resize(2));
        Assert.Equal([0, 0, 0], Missing.SyncLength(Three()));
        Assert.Equal(-1, Missing.FindFirst(1));
        Assert.Equal(-1, Missing.SelectRandomIndex(_ => true));
        Assert.True(Missing.ForAll(_ => false));
        // The answer has two parts even when there is nothing to split.
        Assert.Equal([[], []], Missing.Split(_ => true));
        Missing.Shuffle();
    }

    [Fact]
    public void An_array_that_needs_no_change_comes_back_itself()
    {
        var array = Three();

        // The instance itself comes back, so the caller shares it: a later write to the result
        // also changes the argument. The next line shows the same for the right-hand array.
        Assert.Same(array, array.Add([]));
        Assert.Same(array, Array.Empty<int>().Add(array));
        Assert.Same(array, array.Drop(0));
        Assert.Same(array, array.RemoveAt(3));
        Assert.Same(array, array.RemoveAt(-1));
        Assert.Same(array, array.Resize(3));
        // Only the length of the other array counts; its element type may differ.
        Assert.Same(array, array.SyncLength(new string[3]));
        Assert.Same(array, array.MoveUp(0));
        Assert.Same(array, array.MoveDown(2));
        Assert.Equal([1, 2, 3], array);
    }

    [Fact]
    public void Arrays_are_cut_extended_and_rearranged()
    {
        Assert.Equal([1, 2, 3, 4, 5], Three().Add([4, 5]));
        // Insertion clamps its position: -5 becomes 0, and 99 becomes 3, the place after the last
        // element.
        Assert.Equal([9, 1, 2, 3], Three().Insert(-5, 9));
        Assert.Equal([1, 9, 2, 3], Three().Insert(1, 9));
        Assert.Equal([1, 2, 3, 9], Three().Insert(99, 9));
        Assert.Equal([2, 3], Three().Drop(1));
        Assert.Equal([1, 2], Three().DropRight(1));
        Assert.Empty(Three().Drop(3));
        Assert.Equal([1, 3], Three().RemoveAt(1));
        Assert.Equal([1, 2], Three().Resize(2));
        Assert.Equal([1, 2, 3, 0], Three().Resize(4));
        Assert.Equal([2, 1, 3], Three().MoveUp(1));
        Assert.Equal([1, 3, 2], Three().MoveDown(1));
        Assert.Equal([1, 3], Three().RemoveAllS(2));
        Assert.Equal(3, Three().GetByClampedIndex(99));
        // Moving from a position outside the array throws, whereas `RemoveAt(3)` above quietly
        // returns the array.
        Assert.Throws<IndexOutOfRangeException>(() => Three().MoveUp(3));
        Assert.Throws<IndexOutOfRangeException>(() => Three().Swap(0, 3));
    }

    [Fact]
    public void Only_the_very_object_is_removed()
    {
        // Two constructed strings are equal but separate objects; literals would be one interned
        // object and could not show the difference.
        var one = new string('a', 1);
        var equal = new string('a', 1);

        Assert.Same(equal, Assert.Single(new[] { one, equal, one }.RemoveAll(one)));
    }

    [Fact]
    public void Elements_are_chosen_in_order()
    {
        string?[] texts = ["a", null, "bb", "ccc"];

        Assert.Equal(new string?[] { "bb", "ccc" }, texts.FilterNotNull(text => text!.Length > 1));
        Assert.Equal(3, texts.CountNotNull(_ => true));
        Assert.Equal([1, 3], Three().Filter((_, index) => index != 1));
        // Matching elements come first, the rest second.
        Assert.Equal([[2], [1, 3]], Three().Split(item => item == 2));
        Assert.Equal(["2", "3"], Three().Convert(item => item > 1, item => item.ToString()));
        Assert.Equal(1, Three().SelectRandomIndex(item => item == 2));
        Assert.Equal(-1, Three().SelectRandomIndex(item => item > 3));
    }

    [Fact]
    public void The_scratch_buffer_grows_once_with_a_warning()
    {
        // Starts from a known size, since the buffer is static. The first filter needs 150 places
        // and causes the warning; the second finds the buffer large enough, so the warning stays
        // single.
        Scratch.PreCache = new bool[100];

        var odd = Enumerable.Range(0, 150).ToArray().Filter((item, _) => item % 2 == 1);
        Enumerable.Range(0, 150).ToArray().Filter((_, _) => true);

        Assert.Equal(75, odd.Length);
        Assert.Single(Texts, text => text == "Debug> ArrayExtension: PreCache depleted, re-allocate!");
        Assert.Equal(150, Scratch.PreCache.Length);
    }

    [Fact]
    public void Elements_are_replaced_in_place()
    {
        var array = Three();

        // [1, 2, 3] becomes [1, 9, 3], so the second search for 2 fails. Doubling in place then
        // gives [2, 18, 6].
        Assert.True(array.ReplaceFirst(2, 9, out int index));
        Assert.False(array.ReplaceFirst(2, 9));
        array.MapMut(item => item * 2);

        Assert.Equal(1, index);
        Assert.Equal([2, 18, 6], array);
    }
}
