/*
 * Tests three small maps: a dictionary that is stored as two parallel lists, a dictionary of fixed
 * capacity that drops its oldest key, and a map that numbers texts in the order they arrive. The
 * stored lists are private, so `Stored` reaches them by reflection and the names `_keys` and
 * `_values` are part of what these tests depend on.
 */
using System.Reflection;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.Collections;

namespace Toolkit.Tests.Collections;

public class SmallMapsTests : ToolkitTest
{
    sealed class Prices : EngineSerializedDictionary<int, string>;

    sealed class Menu : Behaviour
    {
        public Prices Prices = new();
    }

    /// <summary>
    /// Returns the map's live list, not a copy, so adding to it changes what the next rebuild
    /// reads. A wrong field name ends in a null reference.
    /// </summary>
    static List<T> Stored<T>(object map, string name) => (List<T>)Array.Find(
        DynamicTypesManager.GetCachedFields(map.GetType(), BindingFlags.Instance | BindingFlags.NonPublic), field => field.Name == name)!.GetValue(map)!;

    [Fact]
    public void A_dictionary_is_rebuilt_from_pairs_and_saved_as_pairs()
    {
        var prices = new Prices();
        // The key 7 has no value and is dropped; the repeated key 1 keeps its later value "c".
        Stored<int>(prices, "_keys").AddRange([1, 2, 1, 7]);
        Stored<string>(prices, "_values").AddRange(["a", "b", "c"]);

        prices.RebuildDictionaryFromLists();
        Assert.Equal(new Dictionary<int, string> { [1] = "c", [2] = "b" }, prices);

        prices.SyncListsFromDictionary();
        Assert.Equal([1, 2], Stored<int>(prices, "_keys"));
        Assert.Equal(["c", "b"], Stored<string>(prices, "_values"));
    }

    [Fact]
    public void A_copied_component_has_its_own_dictionary_with_all_that_was_added_while_running()
    {
        var menu = new SceneObject("menu").Add<Menu>();
        menu.Prices[3] = "pizza";

        // The entry was added without an explicit sync, so copying has to carry it over by itself.
        var copy = menu.SceneObject.Copy().Get<Menu>()!;
        copy.Prices[4] = "soup";

        Assert.Equal("pizza", copy.Prices[3]);
        Assert.Equal([3], menu.Prices.Keys);
    }

    [Fact]
    public void A_full_circular_dictionary_forgets_its_oldest_key()
    {
        var map = new CircularDictionary<string, int>(2);
        map.Add("a", 1);
        map.Add("b", 2);
        map.Add("c", 3);
        Assert.False(map.TryGetValue("a", out _));

        // The refused key still costs an entry: the map is full, and "b" is gone afterwards. That
        // leaves room for "a" without losing "c".
        Assert.Throws<ArgumentException>(() => map.Add("c", 4));
        Assert.False(map.TryGetValue("b", out _));
        Assert.Equal(3, map["c"]);
        map.Add("a", 5);
        Assert.Equal(5, map["a"]);
        Assert.Equal(3, map["c"]);
    }

    [Fact]
    public void Texts_are_numbered_whatever_their_case()
    {
        var map = new StringToIntDynamicMap();

        Assert.Equal(0, map.GetOrAdd("Apple"));
        Assert.Equal(0, map["APPLE"]);
        Assert.Equal(1, map["pear"]);
        Assert.Throws<ArgumentException>(() => map.Register("apple"));
        Assert.Equal(("Apple", "pear", "", ""), (map[0], map[1], map[2], map[-1]));
        // Asking for number 2 above returned an empty text and reserved nothing, so "plum" still
        // receives 2. Looking up an unknown text, by contrast, registers it.
        Assert.Equal(2, map["plum"]);
        Assert.Throws<ArgumentException>(() => new StringToIntDynamicMap(["a", "A"]));
    }
}
