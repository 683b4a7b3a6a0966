/*
 * Checks that SceneObjectSorter arranges the children of its object by their SortingOrder. Add
 * names each window order#index, the index being its place in that call, and Order joins the names
 * as the children now lie, so one string shows both the key and the place of origin. Results are
 * read after GameLoop.Tick, also when Sort was called by hand.
 */
using System.Linq;
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class SortingTests : ToolkitTest
{
    readonly SceneObjectSorter _sorter;

    public SortingTests()
    {
        _sorter = new SceneObject("Windows").Add<SceneObjectSorter>();
    }

    [Fact]
    public void Windows_lie_in_their_order_and_equal_ones_keep_their_places()
    {
        // The values 0, 50 and -10 occur twice; #0 before #4 in the result shows that equal ones
        // keep their sequence.
        Add(0, 100, -10, 50, 0, 50, -10, -20);

        GameLoop.Tick(0.02);

        Assert.Equal("-20#7 -10#2 -10#6 0#0 0#4 50#3 50#5 100#1", Order);
    }

    [Fact]
    public void What_is_switched_off_or_asks_to_be_left_alone_stays()
    {
        Add(50, 10, 20, 0);
        _sorter.SceneObject.Find("50#0")!.SetActive(false);
        new SceneObject("Ignored", _sorter.Transform).Add<Ignored>();
        new SceneObject("Last", _sorter.Transform);

        GameLoop.Tick(0.02);

        // The three active windows come in the order 0, 10, 20, and the other three keep their
        // sequence among themselves. They are not tied to an index: Ignored moves from 4 to 2.
        Assert.Equal("50#0 0#3 Ignored Last 10#1 20#2", Order);
    }

    [Theory]
    [InlineData(false, "20#0 10#0")]
    [InlineData(true, "10#0 20#0")]
    public void A_new_window_is_sorted_in_at_once_only_when_wanted(bool autoSort, string order)
    {
        _sorter.AutoSort = autoSort;
        Add(20);
        GameLoop.Tick(0.02);

        // A separate call counts from zero again, hence 10#0. Without AutoSort it stays at the end
        // until Sort is called.
        Add(10);
        GameLoop.Tick(0.02);
        Assert.Equal(order, Order);

        _sorter.Sort();
        GameLoop.Tick(0.02);
        Assert.Equal("10#0 20#0", Order);
    }

    [Fact]
    public void A_window_that_has_gone_is_forgotten()
    {
        Add(0, 10);
        var inner = new SceneObject("Inner", _sorter.Transform.GetChild(0)).Add<SortableSceneObject>();
        inner.SortingOrder = SortingOrders.Overlay;
        GameLoop.Tick(0.02);
        inner.SceneObject.DestroyNow();

        _sorter.Sort();
        GameLoop.Tick(0.02);

        // Sorting must not bring the destroyed object back as a root, nor stumble over it and log
        // an error.
        Assert.DoesNotContain(inner.SceneObject, Scenes.Roots);
        Assert.Empty(Logged);
    }

    [Fact]
    public void Sorting_allocates_nothing()
    {
        Add(0, 100, -10, 50);

        Assert.Equal(0, AllocatedBytes(() =>
        {
            _sorter.Sort();
            SceneObjectSorterHelper.SortersSort();
        }));
    }

    string Order => string.Join(' ', _sorter.Transform.GetAllChildrenEnumerable().Select(child => child.Name));

    void Add(params int[] orders)
    {
        for (int i = 0; i < orders.Length; i++)
        {
            var window = new SceneObject($"{orders[i]}#{i}", _sorter.Transform);
            // The cast also accepts numbers that have no name in the enum.
            window.Add<SortableSceneObject>().SortingOrder = (SortingOrders)orders[i];
        }
    }

    sealed class Ignored : Behaviour, ISortableSceneObject, ISortableSceneObjectIgnore
    {
        public int SortedPosition => 0;
        /// <summary>
        /// Would put it behind all the windows if the sorter did not respect
        /// ISortableSceneObjectIgnore.
        /// </summary>
        public int SortingOrder => 1000;
        public bool UnderlayShadow => false;

        public void BringToFront() => Transform.MoveToFront();

        public void SendToBack() => Transform.MoveToBack();
    }
}
