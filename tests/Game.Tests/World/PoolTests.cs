using Engine;
using Game.World;

namespace Game.Tests.World;

public sealed class PoolTests : GameTest
{
    [Fact]
    public void A_pool_keeps_as_many_copies_as_it_may()
    {
        var (root, template) = (new SceneObject("Pool").Transform, new SceneObject("Cup"));
        var pool = new ObjectBasketPool(root, template, initialCount: 1, maximum: 2);
        var cups = new[] { pool.Get(new(1, 2, 0), true), pool.Get(default, true), pool.Get(default, false) };
        Assert.Equal((new Vector3(1, 2, 0), true, false), (cups[0].Transform.Position, cups[0].IsActive, cups[2].IsActive));
        foreach (var cup in cups)
            pool.Release(cup);
        GameLoop.Tick(0.02);
        Assert.Equal([false, false, true], Array.ConvertAll(cups, static cup => cup.IsDestroyed));
        cups[1].DestroyNow();
        Assert.Same(cups[0], pool.Get(default, true));
    }

    [Fact]
    public void Pools_are_found_by_their_name()
    {
        var pools = new KeyedPoolRegistry("Pools", new SceneObject("World").Transform);
        var (cup, plate) = (new SceneObject("Cup").Transform, new SceneObject("Plate").Transform);
        Assert.True(pools.CreatePool("dishes", cup));
        Assert.False(pools.CreatePool("dishes", plate));
        Assert.False(pools.Get<Transform>("guests", default, Quaternion.Identity, true, out var none));
        Assert.False(pools.Release(none));
        Assert.True(pools.Get<Transform>("dishes", default, Quaternion.Identity, true, out var first));
        Assert.True(pools.Release(first));
        pools.Get<Transform>("dishes", default, Quaternion.Identity, true, out var second);
        Assert.Same(first.Item, second.Item);
    }
}
