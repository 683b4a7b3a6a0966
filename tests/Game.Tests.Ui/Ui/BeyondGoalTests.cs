using Engine;
using Game.Clients;
using Game.Config;
using Game.Ui;

namespace Game.Tests.Ui;

/// <summary>What counts for a goal still brings coins when the goal is reached, and the player hears it.</summary>
public sealed class BeyondGoalTests : StartedGameTest
{
    [Theory]
    [InlineData(3, 4, false), InlineData(4, 5, false), InlineData(5, 6, true)]
    public void Only_what_comes_beyond_the_goal_rings(int had, int has, bool rings)
    {
        StartLevel(1, 4);
        WaitForPlay();
        var goal = new FiveGuests { CurrentValue = had };
        Window<UIHUDTopbarContext>().UpdateProgress(goal);
        GameLoop.Play(1);
        goal.CurrentValue = has;
        Window<UIHUDTopbarContext>().UpdateProgress(goal);
        GameLoop.Play(0.1);
        Assert.Equal(rings, SoundSystem.CountPlaying("event:/Restaurant/BeyondGoal") > 0);
    }

    sealed class FiveGuests : ILevelTargetProgress
    {
        public LevelTargetConfig.Targets Target => LevelTargetConfig.Targets.Guests;
        public int CurrentValue { get; set; }
        public int TargetValue => 5;
        public int Estimated => Math.Max(0, TargetValue - CurrentValue);
        public bool IsSuccess() => Estimated == 0;
    }
}
