/*
 * Checks a dictionary addressed by two to five keys, which keeps its values in nested levels and
 * can list them flat through GetContent and GetValues. The tests cover lookup and removal, the
 * order of the flat lists, what a walk does when the map changes under it, and that steady use
 * allocates no memory. Filled supplies the common starting map, new for each call, so tests may
 * change it freely.
 */
using System.Linq;
using Varnholt.Tools.Collections;

namespace Toolkit.Tests.Collections;

public class MultiKeyDictionaryTests
{
    /// <summary>
    /// B is set between the two A entries on purpose: flat lists give A x, A y, B x, grouped by
    /// first key and not in the order of setting.
    /// </summary>
    static MultiKeyDictionary<string, string, int> Filled() => new()
    {
        ["A", "x"] = 1,
        ["B", "x"] = 3,
        ["A", "y"] = 2,
    };

    [Fact]
    public void Values_are_found_replaced_and_taken_out_by_all_keys()
    {
        var map = Filled();

        Assert.Equal(2, map["A", "y"]);
        Assert.False(map.ContainsKeys("B", "y"));
        Assert.False(map.TryGetValue("C", "x", out _));
        // Reading a missing key through the indexer throws, as does Add for existing keys, whereas
        // setting through the indexer replaces the value.
        Assert.Throws<KeyNotFoundException>(() => map["A", "z"]);
        Assert.Throws<ArgumentException>(() => map.Add("A", "x", 5));
        map["A", "x"] = 5;
        Assert.True(map.TryPopValue("A", "x", out int value));
        Assert.Equal(5, value);
        Assert.False(map.TryPopValue("A", "x", out _));
    }

    [Fact]
    public void A_level_without_values_stays_and_is_used_again()
    {
        var map = Filled();
        // Indexing with the first key alone returns the inner level. It is kept here to prove
        // below that the emptied level is used again and not replaced by a new one; in between,
        // the content skips it.
        var level = map["B"];
        map.TryPopValue("B", "x", out _);

        Assert.Equal(2, map.Count);
        Assert.Equal([("A", "x", 1), ("A", "y", 2)], map.GetContent());
        map["B", "z"] = 9;
        Assert.Same(level, map["B"]);
        Assert.Equal([1, 2, 9], map.GetValues());
    }

    [Fact]
    public void Up_to_five_keys_give_flat_content_grouped_by_the_first_ones()
    {
        var map = new MultiKeyDictionary<char, int, int, bool, string, double>
        {
            ['a', 1, 1, true, "x"] = 1,
            ['b', 1, 1, true, "x"] = 2,
            ['a', 2, 1, true, "x"] = 3,
            ['a', 1, 1, true, "y"] = 4,
        };

        // The entry with "y" was set last but comes second, because it shares its first four keys
        // with the first entry.
        Assert.Equal([('a', 1, 1, true, "x", 1), ('a', 1, 1, true, "y", 4), ('a', 2, 1, true, "x", 3), ('b', 1, 1, true, "x", 2)], map.GetContent());
        Assert.Equal([1, 4, 3, 2], map.GetValues());
        Assert.True(map.TryPopValue('a', 1, 1, true, "x", out _));
        Assert.False(map.ContainsKeys('a', 1, 1, true, "x"));
        Assert.False(map.TryGetValue('c', 1, 1, true, "x", out _));
        Assert.Equal(4, map['a', 1, 1, true, "y"]);
    }

    [Fact]
    public void A_sequence_shows_what_is_there_when_it_is_walked()
    {
        var map = new MultiKeyDictionary<int, int, int>();
        // Taken while the map is empty; the entry set afterwards still appears, and a second walk
        // of the same sequence works too.
        var content = map.GetContent();
        map[1, 2] = 3;

        Assert.Equal([(1, 2, 3)], content);
        Assert.Single(content);
    }

    /// <summary>
    /// The walk stands on the first value under "A". Replacing, adding or removing there ends it; a
    /// failed removal changes nothing, and a change under "B" touches another level.
    /// </summary>
    public static TheoryData<string, Action<MultiKeyDictionary<string, string, int>>, bool> Changes => new()
    {
        { "replaced", map => map["A", "x"] = 9, true },
        { "added", map => map["A", "new"] = 9, true },
        { "taken out", map => map.TryPopValue("A", "y", out _), true },
        { "not found", map => map.TryPopValue("A", "none", out _), false },
        { "under another first key", map => map["B", "x"] = 9, false },
    };

    // The platform's dictionary notices only additions.
    [Theory]
    [MemberData(nameof(Changes))]
    public void A_change_of_the_level_that_is_being_walked_ends_the_walk(string what, Action<MultiKeyDictionary<string, string, int>> change, bool fails)
    {
        var map = Filled();
        IEnumerator<int> walk = map.GetValues().GetEnumerator();
        walk.MoveNext();

        change(map);

        if (fails)
        {
            Assert.Throws<InvalidOperationException>(() => walk.MoveNext());
            // After the exception the walk counts as ended and returns false instead of throwing
            // again.
            Assert.False(walk.MoveNext(), what);
        }
        else
        {
            Assert.True(walk.MoveNext(), what);
        }
    }

    [Fact]
    public void A_walk_keeps_its_last_element_and_stays_ended_once_disposed()
    {
        IEnumerator<(string, string, int)> walk = Filled().GetContent().GetEnumerator();
        // Before the first step Current is the default value; after the end it stays on the last
        // element.
        Assert.Equal(default, walk.Current);
        while (walk.MoveNext())
        {
        }
        Assert.Equal(("B", "x", 3), walk.Current);

        walk = Filled().GetContent().GetEnumerator();
        walk.MoveNext();
        walk.Dispose();
        Assert.False(walk.MoveNext());
        Assert.Throws<NotSupportedException>(walk.Reset);
    }

    [Fact]
    public void Steady_use_allocates_nothing()
    {
        var map = new MultiKeyDictionary<int, object, int, float>();
        // Made outside the measured action, so that its own allocation is not counted.
        var owner = new object();
        float sum = 0;

        Assert.Equal(0, ToolkitTest.AllocatedBytes(() =>
        {
            // Ten first keys receive ten values each. The last loop takes out what this one put
            // in, so every run of the action leaves the map without values but with its levels.
            for (int i = 0; i < 100; i++)
                map[i % 10, owner, i] = i;
            foreach (var (_, _, _, value) in map.GetContent())
                sum += value;
            foreach (float value in map.GetValues())
                sum -= value;
            for (int i = 0; i < 100; i++)
                map.TryPopValue(i % 10, owner, i, out _);
        }));
        // The content adds 0 to 99, which is 4950, and the values subtract the same, so any
        // difference between the two walks would show here.
        Assert.Equal(0, sum);
        Assert.Empty(map.GetValues().ToList());
    }
}
