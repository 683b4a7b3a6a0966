using Engine;
using Game.World;
using SVCore;

namespace Game.Tests.World;

/// <summary>A corridor of four units to the right, and from its end three units up.</summary>
public sealed class WalkerTests : GameTest
{
    readonly WalkerAI _walker;
    int _arrivals;

    public WalkerTests()
    {
        new SceneObject("Core").Add<CoreBehaviour>().Enabled = false;   // it is only there for its clocks
        var ways = new NavigationGraph();
        ways.Link(ways.Add("start", default), ways.Add("corner", new(4, 0, 0)));
        ways.Link(1, ways.Add("end", new(4, 3, 3)));
        NavigationGraph.Current = ways;
        var person = new SceneObject("Person");
        person.Add<CircleCollider>().Radius = 0.1f;
        _walker = person.Add<WalkerAI>();
        _walker.MaxSpeed = 2;
        _walker.OnDestinationReached += () => _arrivals++;
    }

    static void Play(double seconds) => GameLoop.Play(seconds, 0.02);

    Vector3 Position => _walker.Body.Position;

    void ExpectAt(float x, float y) => Assert.True(Vector2.Distance(new(x, y), new(Position.X, Position.Y)) < 0.1f, $"{Position} instead of {x}, {y}");

    [Fact]
    public void He_walks_round_the_corner_at_his_speed_and_arrives_once()
    {
        _walker.SetDestination(new(4, 3, 0));
        Assert.False(_walker.ReachedDestination);
        Play(1);
        ExpectAt(2, 0);
        Play(2);
        ExpectAt(4, 2);
        Assert.Equal((0, 0), (_walker.Velocity.X, _arrivals));
        Play(1);
        Assert.Equal((new(4, 3, 3), default, 1, true), (Position, _walker.Velocity, _arrivals, _walker.ReachedDestination));
    }

    [Fact]
    public void He_walks_slower_where_the_floor_says_so()
    {
        var ice = new SceneObject("Ice");
        ice.Transform.Position = new(2, 0, 0);
        ice.Add<BoxCollider>().Size = new(8, 1);
        ice.Add<SpeedModifierArea>().Factor = 0.5f;
        _walker.SetDestination(new(4, 0, 0));
        Play(1);
        ExpectAt(1, 0);
        Assert.Equal(2, _walker.Velocity.Length(), 0.001f);
        ice.DestroyNow();
        Play(1);
        ExpectAt(3, 0);
    }

    [Fact]
    public void He_follows_the_old_way_until_the_new_one_is_known_and_stands_still_with_the_level()
    {
        _walker.SetDestination(new(4, 3, 0));
        Play(1);
        CoreHub.TimeTools.PauseModel(true);
        Play(1);
        Assert.Equal(default, _walker.Velocity);
        ExpectAt(2, 0);
        CoreHub.TimeTools.PauseModel(false);
        _walker.SetDestination(default);
        Assert.NotNull(_walker.Path);
        Play(0.5);
        ExpectAt(1, 0);
    }

    [Theory]
    [InlineData(true, 4, 3, 1)]
    [InlineData(false, 2, 0, 0)]
    public void Stopping_him_lets_him_arrive_at_once_or_not_at_all(bool arrive, float x, float y, int arrivals)
    {
        _walker.Stop(arrive: true);
        Assert.Equal(0, _arrivals);
        _walker.SetDestination(new(4, 3, 0));
        Play(1);
        _walker.Stop(arrive);
        Play(0.1);
        ExpectAt(x, y);
        Assert.Equal((arrivals, true), (_arrivals, _walker.ReachedDestination));
    }

    [Fact]
    public void He_stays_where_he_is_when_he_is_sent_there()
    {
        _walker.TeleportTo(new(2, 0.1f, 0));
        _walker.SetDestination(Position);
        for (var i = 0; i < 10; i++)
        {
            Play(0.02);
            Assert.Equal(0.1f, Position.Y);
        }
        Assert.True(_walker.ReachedDestination);
    }
}
