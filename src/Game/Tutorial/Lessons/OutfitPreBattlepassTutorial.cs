using System.Threading;
using Engine.Streams;
using Game.Events;
using Game.Models;
using SVCore;

namespace Game.Tutorial;

/// <summary>Says nothing, but sees to it that the season menu has a prize ready when the next lesson leads there.</summary>
[LevelTutorial("outfit-pre-battlepass", "1-8", LevelTutorialTrigger.Level)]
public sealed class OutfitPreBattlepassTutorial : TutorialScenario
{
    protected override TutorialStepProcessor StateProcessor => PrepareAsync;

    async Task PrepareAsync(CancellationToken token)
    {
        await Actions.WaitForLoadingScreenAsync(token);
        if (!TryGetLevelResult(out var result) || !result.IsCompleted)
            return;
        var menu = CoreHub.Models.Get<BattlepassModel>();
        // Before the first season nobody can have medals: then they wait for it as long as the game runs.
        menu.Season.Where(static season => season.IsActive).Take(1)
            .Subscribe(season => menu.AddMedals(season.Config.GetTierInfo(1).MedalsNeeded, GenericOperationSource.Tutorial));
        Complete();
    }
}
