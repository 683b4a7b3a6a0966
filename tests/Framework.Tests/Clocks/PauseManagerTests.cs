/*
 * Checks how pause requests of several holders add up and when they reach the game. Pause and
 * Unpause only record requests; Update turns them into IsPaused and Time.Scale, so the tests call
 * it before they look at either.
 */
using Engine;
using SVCore;

namespace Framework.Tests.Clocks;

public sealed class PauseManagerTests : FrameworkTest
{
    readonly PauseManager _pause = new();
    readonly object _a = new(), _b = new();

    [Fact]
    public void The_game_stands_still_from_the_next_update_on_until_everybody_has_let_go()
    {
        _pause.Pause(_a);
        Assert.False(_pause.IsPaused);
        _pause.Update();
        Assert.Equal((true, 0), (_pause.IsPaused, Time.Scale));

        // _a now holds two requests and _b one. A release of each leaves one with _a, and the
        // extra release by _b must not use that up.
        _pause.Pause(_a);
        _pause.Pause(_b);
        _pause.Unpause(_a);
        _pause.Unpause(_b);
        _pause.Update();
        Assert.True(_pause.IsPaused);

        _pause.Unpause(_b);   // holds nothing any more
        _pause.Unpause(_a);
        _pause.Update();
        Assert.Equal((false, 1), (_pause.IsPaused, Time.Scale));
    }

    [Fact]
    public void A_request_that_is_taken_back_in_time_is_never_seen()
    {
        _pause.Pause(_a);
        _pause.Unpause(_a);
        Assert.False(_pause.IsPaused);
        _pause.Update();
        Assert.Equal((false, 1), (_pause.IsPaused, Time.Scale));
    }

    [Fact]
    public void Time_does_not_start_again_while_it_is_locked()
    {
        _pause.SetLocked(true);
        _pause.Pause(_a);
        _pause.Update();
        // Reset drops the request, but the lock keeps the scale at 0 until it is lifted and Update
        // has run.
        _pause.Reset();
        _pause.Update();
        Assert.Equal((true, 0), (_pause.IsPaused, Time.Scale));
        _pause.SetLocked(false);
        _pause.Update();
        Assert.Equal((false, 1), (_pause.IsPaused, Time.Scale));
    }

    [Theory]
    [InlineData(0, true, 0)]    // many requests, then one that counts for all
    [InlineData(1, false, 1)]   // a new generation starts the count anew
    [InlineData(1, false, 0)]
    public void One_release_can_be_enough_for_many_requests(int generation, bool single, int released)
    {
        for (var i = 0; i < 3; i++)
            _pause.Pause(_a);
        // Follows three requests of generation 0. A single one replaces their count, and so does
        // one of generation 1; in the last case even a release for the older generation 0 lets go.
        _pause.Pause(_a, generation, single);
        _pause.Unpause(_a, released);
        Assert.False(_pause.ShouldBePaused);
    }
}
