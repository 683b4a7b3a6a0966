using Engine;
using Game.Background;

namespace Game.Tests.Startup;

public sealed class GameClockTests : GameTest, IDisposable
{
    const string Key = "lumo.time.debugOffset";

    [Theory]
    [InlineData("", "1.02:00:10")]
    [InlineData("nonsense", "1.02:00:10")]
    [InlineData("-1.00:00:00", "02:00:10")]
    public void The_days_that_developers_add_are_kept_and_players_never_meet_them(string stored, string expected)
    {
        App.IsDevelopment = true;
        Preferences.Set(Key, stored);
        var clock = new GameClock();
        var device = clock.Now - clock.DebugOffset;
        clock.AddDebugDays(1);
        clock.AddDebugHours(2);
        Preferences.Reload();
        Assert.Equal(TimeSpan.Parse(expected), new GameClock().DebugOffset);
        Assert.Equal((device + TimeSpan.Parse(expected), DateTimeKind.Utc), (new GameClock().Now, clock.Now.Kind));

        App.IsDevelopment = false;
        Assert.Equal((device, TimeSpan.Zero, DateTimeKind.Utc), (new GameClock().Now, new GameClock().DebugOffset, clock.Now.Kind));
        clock.AddDebugDays(1);
        Assert.Equal(device, clock.Now);
    }

    public void Dispose() => App.IsDevelopment = false;
}
