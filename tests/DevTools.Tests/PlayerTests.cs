using Game.Tests;
using Players;

namespace DevTools.Tests;

/// <summary>The player made of code, by whom levels are balanced.</summary>
public sealed class PlayerTests : GameTest
{
    /// <summary>So he sees enough, and his taps are all that happens.</summary>
    [Theory]
    [InlineData(1, "")]
    [InlineData(1000, "goal")]
    public void Wins_a_short_level_by_tapping_and_loses_it_asleep(double secondsBetweenTaps, string lostBy)
    {
        var played = PlayedLevel.Play(new(1, 2), Habits.All["average"] with { Pace = secondsBetweenTaps }, seed: 1, withLessons: false, withClock: true);

        Assert.Equal(lostBy, played.LostBy);
        Assert.Empty(Errors);
    }
}
