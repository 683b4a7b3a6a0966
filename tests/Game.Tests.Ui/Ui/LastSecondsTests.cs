using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Ui;

namespace Game.Tests.Ui;

/// <summary>What the player hears when the time of a level comes to its end.</summary>
public sealed class LastSecondsTests : StartedGameTest
{
    [Theory]
    [InlineData(60, false, true, false), InlineData(8, false, true, true), InlineData(8, true, true, true), InlineData(8, true, false, false)]
    public void The_clock_ticks_as_long_as_guests_are_there_also_when_the_goal_is_reached(double left, bool isGoalReached, bool hasGuests, bool ticks)
    {
        StartLevel(1, 4);
        WaitForPlay();
        var level = Window<GameSessionContext>();
        if (isGoalReached)
            Window<UIHUDTopbarContext>().UpdateProgress(new Reached());
        if (!hasGuests)
            level.Clients!.Restart(new());
        level.Session!.AddBonusTime(left - level.EstimatedTimeInSec);
        var heard = false;
        for (var i = 0; i < 40; i++)
        {
            GameLoop.Play(0.05);
            heard |= SoundSystem.CountPlaying("event:/Restaurant/Tick") > 0;
        }
        Assert.Equal(ticks, heard);
    }

    sealed class Reached : ILevelTargetProgress
    {
        public LevelTargetConfig.Targets Target => LevelTargetConfig.Targets.Guests;
        public int CurrentValue => 5;
        public int TargetValue => 5;
        public int Estimated => 0;
        public bool IsSuccess() => true;
    }
}
