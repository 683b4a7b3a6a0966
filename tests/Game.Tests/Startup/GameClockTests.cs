using System.IO;
using Engine;
using Game.Startup;

namespace Game.Tests.Startup;

public sealed class GameClockTests : GameTest, IDisposable
{
    const string Key = "lumo.time.debugOffset";

    readonly string _formerFolder = DataFolders.Player;
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public GameClockTests()
    {
        DataFolders.Player = _folder;
        Preferences.Reload();
    }

    [Theory]
    [InlineData("", "1.02:00:10")]
    [InlineData("nonsense", "1.02:00:10")]
    [InlineData("-1.00:00:00", "02:00:10")]
    public void The_developers_days_are_kept_and_leave_the_time_alone(string stored, string expected)
    {
        Preferences.Set(Key, stored);
        var clock = new GameClock();
        var now = clock.Now;
        clock.AddDebugDays(1);
        clock.AddDebugHours(2);
        Preferences.Reload();
        Assert.Equal(TimeSpan.Parse(expected), new GameClock().DebugOffset);
        Assert.Equal((now, DateTimeKind.Utc), (clock.Now, clock.Now.Kind));
    }

    public void Dispose()
    {
        DataFolders.Player = _formerFolder;
        Preferences.Reload();
        Directory.Delete(_folder, true);
    }
}
