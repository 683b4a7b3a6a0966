/*
 * Covers dictionary extensions that create values on demand, take them out, remove by condition
 * and export the pairs. Letters builds a new dictionary on every call, so a test can change its
 * copy freely.
 */
using Varnholt.Tools.DictionaryExtensions;

namespace Toolkit.Tests.Tools;

public class DictionaryExtensionsTests
{
    static Dictionary<int, string> Letters() => new() { [1] = "a", [2] = "b", [3] = "c" };

    [Fact]
    public void A_missing_value_is_created_once_and_a_stored_null_stays()
    {
        var lists = new Dictionary<string, List<int>> { ["none"] = null! };

        Assert.Same(lists.GetOrCreateDefault("new"), lists.GetOrCreateDefault("new"));
        // A key that holds null counts as present, so the null is returned and no list takes its
        // place.
        Assert.Null(lists.GetOrCreateDefault("none"));
    }

    [Fact]
    public void Taking_a_value_out_removes_it()
    {
        var letters = Letters();

        Assert.Equal("b", letters.Pop(2));
        // The key went with the first Pop; asking again gives null instead of throwing.
        Assert.Null(letters.Pop(2));
        Assert.True(letters.TryGetAndRemove(1, out var letter));
        Assert.Equal("a", letter);
        Assert.Equal([3], letters.Keys);
    }

    [Fact]
    public void Pairs_are_removed_only_when_all_have_been_asked()
    {
        var letters = Letters();

        // The predicate accepts keys 1 and 2 and throws at 3. All three pairs are still there
        // afterwards, so removal may start only once every pair has been judged.
        Assert.Throws<InvalidOperationException>(() =>
            letters.RemoveAll((key, _) => key < 3 ? true : throw new InvalidOperationException()));
        Assert.Equal(3, letters.Count);

        letters.RemoveAll((key, _) => key < 3);
        Assert.Equal([3], letters.Keys);
    }

    [Fact]
    public void Pairs_are_exported_in_order_and_by_choice()
    {
        Assert.Equal([(1, "a"), (3, "c")], Letters().ToTupleArray((key, _) => key % 2 == 1));
        Assert.Equal([(1, "a"), (2, "b"), (3, "c")], Letters().ToTupleArray());
        // Adding an int to a string appends its digits: "a" + 1 is "a1".
        Assert.Equal(new() { [1] = "a1", [2] = "b2", [3] = "c3" }, Letters().ConvertValues((key, value) => value + key));
    }
}
