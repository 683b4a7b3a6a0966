using System.Linq;
using Engine;
using Game.Models;
using Game.Ui;
using SVCore;

namespace Game.Tests.Ui;

public sealed class ActiveBoostersTests : StartedGameTest
{
    [Fact]
    public void The_level_shows_the_boosts_that_were_taken_along()
    {
        foreach (var boost in (BoostTypeEnum[])[BoostTypeEnum.IncreasePrice, BoostTypeEnum.IncreaseVelocity])
        {
            CoreHub.Models.Get<BoostsModel>().SetCount(boost, 1, GenericOperationSource.Unknown);
            CoreHub.Models.Get<BoostsModel>().SetUnlocked(boost, true);
        }
        CoreHub.States.Open<LevelState>(new LevelState.StartData(1, 5) { Boosts = [BoostTypeEnum.IncreasePrice, BoostTypeEnum.IncreaseVelocity] });
        WaitFor<LevelState>();
        GameLoop.Play(0.5);
        Assert.Equal(["ui/icon-shoe", "ui/icon-price"], Shown());

        WaitForPlay();
        Press(Key.Escape);
        WaitFor<PauseState>();
        Press(Key.Escape);
        WaitFor<LevelState>();
        GameLoop.Play(0.5);
        Assert.Equal(2, Shown().Count);
    }

    static List<string> Shown() =>
        [.. Window<UIHUDActiveBoostersContext>().GetAllInChildren<Image>().Where(static image => image.Sprite!.Name.Contains("icon-")).Select(static image => image.Sprite!.Name)];
}
