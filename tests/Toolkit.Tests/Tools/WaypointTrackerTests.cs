using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class WaypointTrackerTests
{
    static readonly Vector3[] _route = [new(0, 0, 0), new(10, 0, 0), new(20, 0, 0)];

    readonly WaypointTracker _tracker = new();

    public WaypointTrackerTests() => _tracker.Reset(_route);

    [Theory]
    [InlineData(1, 1, 0, 1)]
    [InlineData(11, 11, 1, 0)]   // past the end of the first segment
    [InlineData(14, 14, 1, 4)]   // far enough into the second one to count as a short cut
    public void The_tracked_point_keeps_level_with_the_position(float x, float tracked, int index, float distance)
    {
        _tracker.Track(new Vector3(-1, 0, 0));
        _tracker.Track(new Vector3(1, 0, 0));

        _tracker.Track(new Vector3(x, 0, 0));

        Assert.Equal(new Vector3(tracked, 0, 0), _tracker.Path!.TrackedPoint);
        Assert.Equal((index, distance), (_tracker.Path.TrackedIndex, _tracker.Path.TrackedSegmentDist));
    }

    [Theory]
    [InlineData(5, 80, TrackedPath.StateEnum.WaitingForAttach)]
    [InlineData(5, 50, TrackedPath.StateEnum.Attached)]
    [InlineData(-3, 0, TrackedPath.StateEnum.Attached)]
    public void Far_off_the_route_is_lost_and_going_back_changes_nothing(float x, float y, TrackedPath.StateEnum state)
    {
        _tracker.Track(new Vector3(-1, 0, 0));
        _tracker.Track(new Vector3(2, 0, 0));

        _tracker.Track(new Vector3(x, y, 0));

        Assert.Equal(state, _tracker.Path!.State);
        Assert.Equal(new Vector3(2, 0, 0), _tracker.Path.TrackedPoint);
    }

    [Fact]
    public void The_route_can_be_walked_to_its_end()
    {
        _tracker.Walk(5);
        _tracker.Walk(5);
        Assert.Equal((1, new Vector3(10, 0, 0)), (_tracker.Path!.TrackedIndex, _tracker.Path.TrackedPoint));

        _tracker.Walk(15);
        Assert.True(_tracker.IsCompleted);
        Assert.Equal(new Vector3(20, 0, 0), _tracker.Path.TrackedPoint);
    }

    [Theory]
    [InlineData(0, -1)]
    [InlineData(15, 14)]
    public void One_starts_again_a_step_behind(float walked, float x)
    {
        _tracker.Walk(walked);

        Assert.True(_tracker.GetRespawnPos(Vector3.Zero, out var position, out var direction));
        Assert.Equal((new Vector3(x, 0, 0), Vector3.UnitX), (position, direction));
    }

    [Fact]
    public void One_starts_again_at_the_first_point_when_nothing_has_moved()
    {
        _tracker.Reset([new(100, 0, 0), new(110, 0, 0)]);

        Assert.True(_tracker.GetRespawnPos(Vector3.Zero, out var position, out _));
        Assert.Equal(new Vector3(99, 0, 0), position);
    }

    [Fact]
    public void One_point_is_no_route()
    {
        _tracker.Reset([Vector3.Zero]);

        Assert.False(_tracker.IsActive || _tracker.IsCompleted);
        Assert.Throws<InvalidOperationException>(() => _tracker.Walk(1));
    }
}
