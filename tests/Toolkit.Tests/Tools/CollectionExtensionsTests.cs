/*
 * Tests list and sequence helpers, many of which share their names with methods of `List<T>` or
 * LINQ. An instance method wins over an extension method, and two matching extensions can be
 * ambiguous, so such helpers are called through the alias `Ours`. Calls without the alias use a
 * name that leads to the intended method, or deliberately reach the list's own.
 */
using System.Collections.ObjectModel;
using System.Linq;
using Varnholt.Tools.CollectionExtensions;
using Ours = Varnholt.Tools.CollectionExtensions.CollectionExtensions;

namespace Toolkit.Tests.Tools;

public class CollectionExtensionsTests
{
    /// <summary>
    /// Shared by the tests of this class, so none may change it; those that shuffle or remove build
    /// lists of their own.
    /// </summary>
    static readonly List<int> Three = [10, 20, 30];

    [Theory]
    [InlineData(-5, 2, 0)]
    [InlineData(-1, 2, 0)]
    [InlineData(1, 1, 1)]
    [InlineData(3, 0, 3)]
    [InlineData(7, 0, 3)]
    public void Indices_loop_by_one_step_and_clamp_to_a_place_to_insert(int index, int looped, int clamped)
    {
        // Looping is not a remainder: anything below 0 gives the last index and anything past the
        // end gives 0. So 7 becomes 0, where 7 % 3 would be 1. Clamping goes up to 3, the count,
        // which is valid for inserting but not for reading.
        Assert.Equal(looped, Three.GetLoopedIndex(index));
        Assert.Equal(clamped, Three.GetClampedIndex(index));
    }

    [Fact]
    public void An_empty_list_answers_with_default_values()
    {
        List<int> empty = [];
        // 0 is the default of int here; an empty list does not throw.
        Assert.Equal(0, Ours.First(empty));
        Assert.Equal(0, Ours.Last(empty));
        Assert.Equal(0, empty.PopLast());
        Assert.Equal(0, empty.GetRandomElement());
        Assert.False(empty.IsValidIndex(0));
        Assert.False(((List<int>?)null).IsValidIndex(0));
    }

    [Fact]
    public void A_range_past_the_end_is_cut_where_the_list_itself_refuses_it()
    {
        Assert.Equal([30], Ours.GetRange(Three, 2, 10));
        Assert.Empty(Ours.GetRange(Three, 7, 2));
        // The same arguments as above, but this call reaches the list's own method, which checks
        // the range.
        Assert.Throws<ArgumentException>(() => Three.GetRange(2, 10));
    }

    [Fact]
    public void A_list_that_listens_sees_every_addition_and_removal()
    {
        var seen = new List<string>();
        var list = new ObservableCollection<int>();
        list.CollectionChanged += (_, change) => seen.Add(change.Action + " " + (change.NewItems ?? change.OldItems)![0]);

        Ours.AddRange(list, [1, 2]);
        // Elements leave one by one from the end, so each removal is announced with its item.
        // `Clear` would raise a single reset that carries no items.
        list.ClearByCallingRemoveAt();

        Assert.Equal(["Add 1", "Add 2", "Remove 2", "Remove 1"], seen);
    }

    [Fact]
    public void The_best_element_is_the_earliest_with_the_best_key()
    {
        (string Name, int Key)[] items = [("a", 3), ("b", 7), ("c", 7), ("d", 1), ("e", 1)];

        // "b" and "c" share the key 7, and "d" and "e" share 1; the earlier one wins each time.
        Assert.Equal("b", Ours.MaxBy(items, item => item.Key).Name);
        Assert.Equal("d", Ours.MinBy(items, item => item.Key).Name);
        // The comparer is reversed, so the minimum is the greatest key.
        Assert.Equal("b", Ours.MinBy(items, item => item.Key, Comparer<int>.Create((a, b) => b - a)).Name);
        var error = Assert.Throws<InvalidOperationException>(() => Ours.MaxBy(Array.Empty<string>(), text => text.Length));
        Assert.Equal("Sequence contains no elements", error.Message);
        Assert.Null(Ours.MaxByOrDefault(Array.Empty<string>(), text => text.Length));
    }

    [Fact]
    public void Folding_and_mapping_name_a_missing_function()
    {
        // The function receives the element first and the result so far second: "a", then "b" +
        // "a", then "c" + "ba".
        Assert.Equal("cba", new List<char> { 'a', 'b', 'c' }.Reduce("", (item, text) => item + text));
        Assert.Equal(["10", "20", "30"], Ours.ConvertToArray(Three, item => item.ToString()));
        Assert.Equal("10, 20, 30", Three.GenerateSeparatedString(", "));
        Assert.Equal("Func for Reduce is empty", Assert.Throws<ArgumentException>(() => Three.Reduce<int, int>(0, null!)).Message);
        Assert.Equal("Provider for Map is empty", Assert.Throws<ArgumentException>(() => Ours.Convert<int, int>(Three, null!)).Message);
        Assert.Equal("Func for HasAny is empty", Assert.Throws<ArgumentException>(() => Three.HasAny(null!)).Message);
    }

    [Fact]
    public void Membership_is_tested_against_the_given_values()
    {
        Assert.True('/'.IsOneOf('\\', '/'));
        Assert.True("b".IsNoneOf("a", "c"));
        // With no values given, nothing can match.
        Assert.False(1.IsOneOf());
        Assert.Equal(2, Ours.CountOf([1, 2, 1], 1));
        Assert.False(new List<int> { 1 }.TryAdd(1));
    }

    [Fact]
    public void Shuffling_keeps_the_elements_and_repeats_with_the_seed()
    {
        var source = Enumerable.Range(0, 50).ToList();
        // The helpers draw from the engine's static random source, so the seed is set again before
        // each shuffle that must repeat.
        Engine.Random.Seed(1);
        var copy = source.GetShuffled();
        Engine.Random.Seed(2);
        var first = source.ToList();
        first.Shuffle();
        Engine.Random.Seed(2);
        var second = source.ToList();
        second.Shuffle();

        Assert.Equal(first, second);
        Assert.NotEqual(source, first);
        Assert.NotEqual(source, copy);
        Assert.Equal(source, first.Order());
        // The source is ascending, so equality with the sorted copy also proves that `GetShuffled`
        // left the source in its order.
        Assert.Equal(source, copy.Order());
    }

    [Fact]
    public void Weights_decide_what_comes_to_the_front_and_the_displaced_one_takes_its_place()
    {
        var list = new List<string> { "a", "b", "c" };

        // Only "c" has weight, so it is certain to be drawn for the single place. It swaps with
        // "a", which lands at the end, while "b" stays put.
        list.ShuffleWeighted(1, item => item == "c" ? 5 : 0, new Random(1));

        Assert.Equal(["c", "b", "a"], list);
    }

    [Fact]
    public void A_heavier_element_comes_first_more_often()
    {
        var random = new Random(7);
        int heavyFirst = 0;
        for (int i = 0; i < 4000; i++)
        {
            var list = new List<int> { 1, 3 };
            list.ShuffleWeighted(2, item => item, random);
            if (list[0] == 3)
                heavyFirst++;
        }
        // The weight 3 out of 4 should lead in about 3000 of 4000 rounds. The bounds leave 150
        // either way, more than five standard deviations of about 27, and the fixed seed makes the
        // count repeatable.
        Assert.InRange(heavyFirst, 2850, 3150);
    }
}
