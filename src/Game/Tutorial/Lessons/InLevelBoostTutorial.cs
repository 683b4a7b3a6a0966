using System.Linq;
using System.Threading;
using Engine;
using Game.Level;
using Game.Models;
using Game.Ui;
using SVCore;

namespace Game.Tutorial;

/// <summary>
/// Shows a boost that helps in the middle of a level, when it is needed. The player gets some to try, most of them the first time.
/// </summary>
public abstract class InLevelBoostTutorial(BoostTypeEnum boost) : TutorialScenario
{
    const int FirstGift = 4, NextGift = 1;

    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    protected abstract Task TeachAsync(CancellationToken token);

    /// <summary>
    /// Finds the button of the boost. Null where the level does not have it: then there is nothing to learn, and the lesson does not come
    /// again.
    /// </summary>
    protected async Task<SceneObject?> FindButtonAsync(CancellationToken token)
    {
        var topbar = await Actions.WaitForContextActiveAsync<UIHUDTopbarContext>(token);
        await Wait.NextFrame(token);   // in which the buttons come
        var button = topbar.Boosts.FirstOrDefault(element => element.BoostType == boost)?.View;
        if (button == null)
            Complete();
        return button;
    }

    /// <summary>Gives the player some of the boost.</summary>
    protected void Grant()
    {
        var gift = ProgressModel.LevelAttempts == 1 ? FirstGift : NextGift;
        CoreHub.Models.Get<BoostsModel>().AddCount(boost, gift, GenericOperationSource.Tutorial);
    }
}
