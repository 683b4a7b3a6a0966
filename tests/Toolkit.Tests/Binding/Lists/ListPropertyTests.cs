/*
 * Checks what a ListProperty tells its listeners when its content changes, and how its elements
 * report being removed, clicked and seen. The constructor hooks listeners to the list and to five
 * shared items, and each of them writes a short mark into _told. The tests of changes set a
 * starting value, empty _told, make the change and compare the names left in the list together
 * with the joined marks, so content, kind and order of events are checked at once.
 */
using System.Linq;
using Binding;
using Varnholt.Tools;

namespace Toolkit.Tests.Bindings;

public class ListPropertyTests : ToolkitTest
{
    sealed class Item : BaseListElementData
    {
        /// <summary>
        /// Elements that the list makes by itself keep this name, which tells them from those built
        /// with a letter.
        /// </summary>
        public string Name = "new";
        public int Clicks;

        public Item() { }

        public Item(char name) => Name = name.ToString();

        public override string ToString() => Name;
    }

    readonly ListProperty<Item> _list = new();
    readonly List<string> _told = [];
    /// <summary>
    /// One instance per letter, so an old and a new value that share a letter share the element
    /// too.
    /// </summary>
    readonly Dictionary<char, Item> _items = "ABCDX".ToDictionary(name => name, name => new Item(name));

    public ListPropertyTests()
    {
        // A mark holds the kind, the place and the element: "+4X" is X inserted at 4, "-2" a
        // removal at 2, "=1D" place 1 now holding D.
        _list.OnElementAdded += data => Tell($"+{data}");
        _list.OnElementInserted += (index, data) => Tell($"+{index}{data}");
        _list.OnElementRemoved += index => Tell($"-{index}");
        _list.OnElementChanged += (index, data) => Tell($"={index}{data}");
        _list.OnElementMoved += (from, to) => Tell($"{from}>{to}");
        _list.OnChangeValueProcess += isRunning => Tell(isRunning ? "[" : "]");
        _list.OnFullReorder += () => Tell("order");
        _list.OnClear += () => Tell("clear");
        // The count is read while the event runs, so "#0" during a refill means the list was still
        // empty when it told.
        _list.OnCountChanged += () => Tell($"#{_list.Count}");
        _list.OnValueChanged += instant => Tell(instant ? "value!" : "value");
        _list.OnScrollToElement += (index, time, ease) => Tell($"to {index} {time} {ease}");
        foreach (var item in _items.Values)
            item.OnRemove += data => Tell($"bye {data}");
    }

    void Tell(string what) => _told.Add(what);

    IEnumerable<Item> Items(string names) => names.Select(name => _items[name]);

    string Names => string.Concat(_list.Value.Select(item => item.Name));

    /// <summary>
    /// Old and new are compared place by place. From ABC to AD, A stays, D replaces B at 1, the
    /// surplus C goes from the end and the count is told once. AB to BA is therefore two
    /// replacements, not a move. If either side is empty, the list is cleared and told as a whole,
    /// without brackets.
    /// </summary>
    [Theory]
    [InlineData("", "ABC", "clear #0 value")]
    [InlineData("ABC", "AD", "[ bye B =1D bye C -2 #2 ]")]
    [InlineData("A", "AB", "[ +1B #2 ]")]
    [InlineData("AB", "BA", "[ bye A =0B bye B =1A ]")]
    [InlineData("ABC", "ABC", "[ ]")]
    [InlineData("AB", "", "bye A bye B clear #0 value")]
    public void A_new_value_announces_only_what_is_different(string before, string after, string told)
    {
        _list.Value = Items(before);
        // The starting value was announced as well; its marks would stand before the expected
        // ones.
        _told.Clear();
        _list.Value = Items(after);
        Assert.Equal((after, told), (Names, string.Join(" ", _told)));

        // However often it came and went, an element passes on one click.
        _list.OnClick += data => ((Item)data!).Clicks++;
        // Dropped items are clicked too: a listener left on one would give 1 instead of 0, and one
        // hooked twice would give 2.
        foreach (var item in _items.Values)
            item.ClickFromUI();
        Assert.All(_items.Values, item => Assert.Equal(after.Contains(item.Name) ? 1 : 0, item.Clicks));
    }

    [Theory]
    [InlineData("clear", "", "bye A bye B bye C bye D clear #0 value!")]
    [InlineData("remove B", "ACD", "bye B -1 #3")]
    [InlineData("remove 9", "ABCD", "")]
    [InlineData("remove B and C", "AD", "bye C -2 #3 bye B -1 #2")]
    [InlineData("insert X at 4", "ABCDX", "+4X #5")]
    [InlineData("move 0 to 2", "BCAD", "0>2")]
    [InlineData("move 2 to 2", "ABCD", "2>2")]
    [InlineData("move 0 to 4", "ABCD", "")]
    [InlineData("two", "AB", "bye D -3 #3 bye C -2 #2")]
    [InlineData("sort", "DCBA", "order")]
    [InlineData("scroll to D", "ABCD", "to 3 -1 Unknown")]
    [InlineData("scroll to 77", "ABCD", "to 77 0 Lerp")]
    public void Each_change_is_announced_with_its_place(string change, string after, string told)
    {
        _list.Value = Items("ABCD");
        _told.Clear();
        switch (change)
        {
            // The second call finds an empty list and must stay silent, as only one "clear" is
            // expected.
            case "clear": _list.Clear(); _list.Clear(); break;
            case "remove B": Assert.True(_list.Remove(_items['B'])); Assert.False(_list.Remove(_items['B'])); break;
            case "remove 9": _list.RemoveAt(9); break;
            // Removal runs from the end: C leaves at 2 before B at 1, so no index is shifted by an
            // earlier removal.
            case "remove B and C": _list.RemoveAll(item => item.Name is "B" or "C"); break;
            case "insert X at 4": _list.Insert(4, _items['X']); break;
            case "move 0 to 2": ((IListProperty<BaseListElementData>)_list).Move(_items['A'], 2); break;
            case "move 2 to 2": _list.Move(2, 2); break;
            // With four elements 3 is the last valid target, so 4 neither changes nor tells
            // anything.
            case "move 0 to 4": _list.Move(0, 4); break;
            case "two": _list.AddOrRemoveDiff(2); break;
            case "sort": _list.Sort((a, b) => string.CompareOrdinal(b.Name, a.Name)); break;
            case "scroll to D": _list.ScrollTo(_items['D']); break;
            case "scroll to 77": _list.ScrollTo(77, 0, EaseType.Lerp); break;
        }
        Assert.Equal((after, told), (Names, string.Join(" ", _told)));
    }

    [Fact]
    public void Elements_with_the_same_key_keep_their_order()
    {
        // The first twenty get key 1 and the rest key 0, so sorting must swap the halves and keep
        // the order within each. The number matters: List<T>.Sort uses insertion sort for 16
        // elements or fewer and would look stable on a short list.
        _list.Fill(40, i => new Item((char)('A' + i)) { Sort = i / 20 == 0 ? 1 : 0 });
        string before = Names;
        _list.Sort();
        Assert.Equal(before[20..] + before[..20], Names);
    }

    [Fact]
    public void Filling_tells_only_of_the_whole()
    {
        _list.Value = Items("A");
        _told.Clear();
        // Fill replaces the old content and tells of it once; the element that AllocateNew then
        // appends is not announced.
        _list.Fill(3, i => new Item((char)('a' + i)));
        _list.AllocateNew();
        Assert.Equal(("abcnew", "bye A clear #0 value!"), (Names, string.Join(" ", _told)));
    }

    [Fact]
    public void Reading_beyond_the_ends_gives_nothing()
    {
        _list.Value = Items("AB");
        Assert.Equal((null, null), (_list[-1], _list[2]));
        // Index 2 equals the count, so this write is dropped and does not append.
        _list[2] = _items['C'];
        _list[1] = _items['C'];
        Assert.Equal("AC", Names);
        Assert.False(_list.IsEmpty());
    }

    [Fact]
    public void A_listener_that_fails_does_not_stop_the_list()
    {
        var list = new ListProperty<Item>();
        list.OnElementAdded += _ => throw new InvalidOperationException("broken window");
        int counted = 0;
        list.OnCountChanged += () => counted++;
        // The exception ends up as one entry in Texts, while the element stays in the list and the
        // count event still fires.
        list.Add();
        Assert.Equal((1, 1), (list.Count, counted));
        Assert.Contains("broken window", Assert.Single(Texts));
    }

    [Fact]
    public void A_view_hears_of_each_change_until_it_leaves()
    {
        var heard = new List<string>();
        var following = _list.Follow(new()
        {
            Added = data => heard.Add($"+{data}"),
            Inserted = (index, data) => heard.Add($"+{index}{data}"),
            Removed = index => heard.Add($"-{index}"),
            Changed = (index, data) => heard.Add($"={index}{data}"),
            Moved = (from, to) => heard.Add($"{from}>{to}"),
            Reordered = () => heard.Add("order"),
            Cleared = () => heard.Add("clear"),
            ScrolledTo = (index, _, _) => heard.Add($"to {index}"),
        });
        ChangeInEveryWay();
        following.Dispose();
        // The first run ends with Clear, so this one makes the same changes from an empty list; a
        // view still listening would double the marks.
        ChangeInEveryWay();
        Assert.Equal("+A +0B 0>1 =0C order to 1 -1 clear", string.Join(" ", heard));

        void ChangeInEveryWay()
        {
            _list.Add(_items['A']);
            _list.Insert(0, _items['B']);
            _list.Move(0, 1);
            _list[0] = _items['C'];
            _list.Sort();
            _list.ScrollTo(1);
            _list.RemoveAt(1);
            _list.Clear();
        }
    }

    [Fact]
    public void Observers_receive_the_elements()
    {
        var seen = new List<int>();
        using var subscription = _list.Subscribe(System.Reactive.Observer.Create<IEnumerable<Item>>(items => seen.Add(items.Count())));
        _list.Value = Items("AB");
        // The 0 comes from subscribing, which hands over the current content at once.
        Assert.Equal([0, 2], seen);
    }

    /// <summary>
    /// The window reaches from 0 to 100 and scope widens it on both sides. With 30 it ends at 130,
    /// so 120 to 140 is in scope but not visible. With 20 it starts at -20, and an element that
    /// ends exactly there still counts. Central means covering 50.
    /// </summary>
    [Theory]
    [InlineData(90, 110, 0, 38, true, true, false)]
    [InlineData(120, 140, 0, 12, false, false, false)]
    [InlineData(120, 140, 30, 44, false, true, false)]
    [InlineData(10, 20, 0, 0, true, true, false)]
    [InlineData(40, 60, 0, 0, true, true, true)]
    [InlineData(-50, 150, 0, 39, true, true, true)]
    [InlineData(-40, -20, 20, 49, false, true, false)]
    public void An_element_knows_how_much_of_it_is_seen(float min, float max, float scope, int mode, bool isVisible, bool isInScope, bool isCentral)
    {
        var item = new Item();
        var told = new List<string>();
        item.OnBecameVisible += _ => told.Add("visible");
        item.OnEnterScope += _ => told.Add("scope");
        item.OnBecameInvisible += _ => told.Add("invisible");
        item.OnLeaveScope += _ => told.Add("left");

        item.UpdateOffScreen(0, 100, min, max, scope);
        // The same position again must raise no second event.
        item.UpdateOffScreen(0, 100, min, max, scope);
        Assert.Equal(((OffScreenModes)mode, isVisible, isInScope, isCentral),
            (item.OffScreenMode, item.IsVisible, item.IsInScope, item.IntersectViewportCenter));
        item.UpdateOffScreen(0, 100, 1000, 1020, scope);
        string[] expected = [.. isVisible ? ["visible"] : Array.Empty<string>(), .. isInScope ? ["scope"] : Array.Empty<string>(),
            .. isVisible ? ["invisible"] : Array.Empty<string>(), .. isInScope ? ["left"] : Array.Empty<string>()];
        Assert.Equal(expected, told);
    }
}
