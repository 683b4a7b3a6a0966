using Engine;
using Game.Level;

namespace Game.Tests.Tutorial;

public sealed class FeatureLockTests : GameTest
{
    readonly GameFeatures _features;
    readonly object _first = new(), _second = new();

    public FeatureLockTests() => _features = new();

    [Fact]
    public void A_feature_is_off_while_anybody_holds_it()
    {
        var told = new List<bool>();
        _features.ObserveEnabled(GameFeature.LevelPause).Subscribe(told.Add);
        var first = _features.Lock(_first, GameFeature.LevelPause, GameFeature.AgentQueues);
        var again = _features.Lock(_first, GameFeature.LevelPause);
        _features.Lock(_second, GameFeature.LevelPause);
        first.Dispose();
        Assert.False(_features.IsEnabled(GameFeature.LevelPause));
        Assert.True(_features.IsEnabled(GameFeature.AgentQueues));
        _features.UnlockAll(_second);
        again.Dispose();
        Assert.Equal([true, false, true], told);
    }

    [Fact]
    public void A_timed_hold_ends_by_itself()
    {
        _features.Lock(null, GameFeature.LevelPause, 1f);
        GameLoop.Play(0.75, 0.25);
        Assert.False(_features.IsEnabled(GameFeature.LevelPause));
        GameLoop.Play(0.25, 0.25);
        Assert.True(_features.IsEnabled(GameFeature.LevelPause));
    }

    [Fact]
    public void A_freeze_lasts_until_the_last_request_ends()
    {
        var locks = new FreezeLocks();
        var told = new List<bool>();
        var first = locks.Request(FreezeKind.Freeze);
        locks.Observe(FreezeKind.Freeze).Subscribe(told.Add);
        var second = locks.Request(FreezeKind.Freeze);
        first.Dispose();
        first.Dispose();
        Assert.True(locks.IsActive(FreezeKind.Freeze));
        second.Dispose();
        Assert.Equal([true, true, true, false], told);
    }
}
