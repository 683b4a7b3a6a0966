using System.Linq;
using Engine;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Ui;
using SVCore;

namespace Game.Tests.Progression;

public sealed class BoostEffectTests : StartedGameTest
{
    [Fact]
    public void Time_stands_still_while_a_boost_is_shown_and_then_it_works()
    {
        var boosts = CoreHub.Models.Get<BoostsModel>();
        boosts.SetCount(BoostTypeEnum.UniversalDish, 1, GenericOperationSource.Unknown);
        StartLevel(1, 36);
        WaitForPlay();
        var hands = Window<GameSessionContext>().AgentManager.WaiterHands!;
        using var open = Window<BoostsContext>().ForceUnlocked(BoostTypeEnum.UniversalDish);
        Assert.True(Window<BoostsContext>().UseBoost(new(BoostTypeEnum.UniversalDish, IsFree: false)));
        GameLoop.Play(0.3);
        Assert.Equal((0f, 0, 0), (Time.Scale, boosts.GetState(BoostTypeEnum.UniversalDish).Left, hands.Items.Count));
        GameLoop.Play(4);
        Assert.Equal((1f, 1), (Time.Scale, hands.Items.Count));
        Assert.Empty(Errors);
    }
}
