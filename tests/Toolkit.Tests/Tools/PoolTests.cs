/*
 * Checks the pools that lend out copies of a template and take them back, and the helper that
 * shows a wanted number of copies below a root. The pools keep waiting copies as inactive children
 * of _root, so the tests read the state from parents, child counts and active flags. Rent takes
 * the new parent and Return brings a copy back to the root.
 */
using System.Linq;
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class PoolTests : ToolkitTest
{
    readonly Transform _root, _host;
    readonly Icon _template;

    public PoolTests()
    {
        _root = new SceneObject("Pool").Transform;
        _host = new SceneObject("Host").Transform;
        _template = new SceneObject("Template").Add<Icon>();
    }

    /// <summary>
    /// A rented copy arrives inactive and the caller switches it on; Return switches it off again.
    /// Although another copy is waiting, the one returned last is lent out first.
    /// </summary>
    [Fact]
    public void Copies_wait_in_the_pool_and_are_used_again()
    {
        var pool = new TemplateBasketPool<Icon>(_root, _template, initialCapacity: 2);
        Assert.Equal(2, _root.ChildCount);

        var icon = pool.Rent(_host);
        Assert.Same(_host, icon.Transform.Parent);
        Assert.False(icon.SceneObject.ActiveSelf);

        icon.SceneObject.SetActive(true);
        pool.Return(icon);
        Assert.Same(_root, icon.Transform.Parent);
        Assert.False(icon.SceneObject.ActiveSelf);
        Assert.Same(icon, pool.Rent(null));
    }

    [Fact]
    public void A_full_pool_destroys_what_returns()
    {
        var pool = new TemplateBasketPool<Icon>(_root, _template, 0, maxCapacity: 1);
        var first = pool.Rent(null);
        var second = pool.Rent(null);

        pool.Return(first);
        pool.Return(second);
        pool.Return(null);
        // Destruction takes effect with the next tick, so the flags are checked only afterwards.
        // Returning null just before must do no harm.
        GameLoop.Tick(0.02);

        Assert.Equal((false, true), (first.IsDestroyed, second.IsDestroyed));
    }

    [Fact]
    public void A_copy_destroyed_in_the_pool_makes_room()
    {
        var pool = new TemplateBasketPool<Icon>(_root, _template, 1, maxCapacity: 1);
        var other = new TemplateBasketPool<Icon>(_root, _template).Rent(null);
        // Child 0 is the copy made in advance by the first pool. Its dead entry must not take up
        // the only place, or the returned copy would be destroyed.
        _root.GetChild(0).SceneObject.DestroyNow();

        pool.Return(other);

        Assert.Same(other, pool.Rent(null));
    }

    /// <summary>
    /// One copy is made ahead and one on demand, and both must return to the basket of
    /// otherTemplate. The template itself is not a copy, so returning it changes nothing and it
    /// stays active.
    /// </summary>
    [Fact]
    public void Every_copy_finds_back_to_its_own_template()
    {
        var otherTemplate = new SceneObject("Other").Add<Icon>();
        var pool = new MultiTemplateBasketPool<Icon>(_root, [_template, otherTemplate], 1);
        var made = pool.Rent(otherTemplate, null);
        var onDemand = pool.Rent(otherTemplate, null);

        pool.Return(onDemand);
        pool.Return(_template);

        Assert.Same(onDemand, pool.Rent(otherTemplate, null));
        Assert.NotSame(made, pool.Rent(_template, null));
        Assert.True(_template.SceneObject.ActiveSelf);
    }

    /// <summary>
    /// The child already there serves as the pattern and as the first icon, so five wanted icons
    /// mean four new ones. Wanting fewer later hides the surplus and keeps it for reuse.
    /// </summary>
    [Fact]
    public void As_many_are_shown_as_are_wanted()
    {
        var icons = new List<Icon>();
        var queue = new SceneObject("Queue");
        new SceneObject("Icon", queue.Transform).Add<Icon>();

        SceneObjectPool.Allocate(queue, icons, 5);
        SceneObjectPool.Allocate(queue, icons, 3);

        Assert.Equal([true, true, true, false, false], icons.Select(icon => icon.SceneObject.ActiveSelf));
        Assert.Equal(5, queue.Transform.ChildCount);
    }

    [Fact]
    public void Nothing_to_copy_is_an_error()
    {
        var icons = new List<Icon>();

        SceneObjectPool.Allocate(new SceneObject("Queue"), icons, 1);

        Assert.Empty(icons);
        Assert.Equal($"[Pool] Not found {typeof(Icon).FullName} Object in Root Queue", Assert.Single(Texts));
    }

    [Fact]
    public void Renting_and_returning_allocates_nothing()
    {
        // Filled in advance, so the measured round needs no new copy.
        var pool = new TemplateBasketPool<Icon>(_root, _template, 4);

        Assert.Equal(0, AllocatedBytes(() =>
        {
            var icon = pool.Rent(_host);
            icon.SceneObject.SetActive(true);
            pool.Return(icon);
        }));
    }

    sealed class Icon : Behaviour;
}
