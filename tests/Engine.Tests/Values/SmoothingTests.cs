/*
 * Drives Smoothing.Follow frame by frame, for single numbers and for vectors, carrying the speed
 * from one call to the next through its ref argument.
 */
namespace Engine.Tests;

public class SmoothingTests
{
    [Theory]
    [InlineData(0f, 10f, 0.3f, 1f / 60)]
    [InlineData(5f, -5f, 0.3f, 1f / 10)]
    [InlineData(0f, 10f, 0f, 1f / 60)]
    public void A_value_arrives_without_passing_its_goal(float from, float goal, float time, float frame)
    {
        var (value, speed) = (from, 0f);
        var (place, velocity) = (new Vector3(from, 0, 0), Vector3.Zero);
        for (var t = 0f; t < 2; t += frame)
        {
            var next = Smoothing.Follow(value, goal, ref speed, time, frame);
            // The range reaches from the previous value to the goal, so a step may neither
            // overshoot nor go back.
            Assert.InRange(next, Math.Min(value, goal), Math.Max(value, goal));
            value = next;
            place = Smoothing.Follow(place, new(goal, 0, 0), ref velocity, time, frame);
        }
        Assert.Equal(goal, value, 2);
        Assert.Equal(goal, place.X, 2);
    }

    [Fact]
    public void It_keeps_to_a_speed_limit()
    {
        var velocity = Vector3.Zero;
        var place = Vector3.Zero;
        for (var i = 0; i < 60; i++)
            place = Smoothing.Follow(place, new(300, 400, 0), ref velocity, 0.1f, 1f / 60, maxSpeed: 10);
        // The goal is 500 away, and one second at speed 10 allows 10 in length; a limit per axis
        // would give about 14.
        Assert.InRange(place.Length(), 8, 10.01f);
    }
}
