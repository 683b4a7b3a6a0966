using System.Linq;
using System.Threading;
using Engine;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Ui;
using SVCore;

namespace Game.Tutorial;

/// <summary>
/// Shows a boost that can be taken along into a level. A player who has none gets one to try, and a won level fills his stock.
/// </summary>
/// <param name="boost">The boost that the lesson is about.</param>
/// <param name="reward">The same boost as a prize.</param>
public abstract class PreLevelBoostTutorial(BoostTypeEnum boost, CurrencyTypeEnum reward) : TutorialScenario
{
    const string StartButton = "LevelStartButton";
    const int FullStock = 4;

    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor StateProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        await Actions.WaitForLoadingScreenAsync(token);
        if (States.Current is not BriefingState)
            return;
        var briefing = await Actions.WaitForContextActiveAsync<UILevelBriefingContext>(token);
        var button = await Actions.FindAsync(FindButton, $"{boost} in the briefing", token);
        var boosts = CoreHub.Models.Get<BoostsModel>();
        Disposables.Add(boosts.AcquireForcedUnlock(boost));
        if (boosts.BoostCounts.GetCount(boost) < 1)
            boosts.AddCount(boost, 1, GenericOperationSource.Tutorial);

        await Actions.AskForTapAsync(Phrase(1), button, token);
        await Actions.AskForTapAsync(Phrase(2), StartButton, token);
        // The level begins, which ends this page; the prize is still to come.
        FillStock(boosts, await TutorialActions.WaitForSessionAsync(Token));

        SceneObject? FindButton() => briefing.Boosts.FirstOrDefault(element => element.BoostType == boost)?.View;
    }

    /// <summary>Adds so many boosts to the prizes of the level that the player has a full stock when he wins.</summary>
    void FillStock(BoostsModel boosts, GameSessionContext session)
    {
        if (session.CompletionRewards is not { } rewards || Databases.RewardsDB.GetCurrencyReward(reward) is not { } prize)
            return;
        var there = rewards.Items.Count(item => item.Reward == prize) + boosts.GetState(boost).Left;
        if (there < FullStock)
            rewards.Add(new RewardAmount(prize, new IntRange(FullStock - there, IntRange.StringVisibleMode.Empty)).Resolve());
    }
}

[LevelTutorial("velocity-boost", "1-10", LevelTutorialTrigger.Menu)]
public sealed class VelocityBoostTutorial() : PreLevelBoostTutorial(BoostTypeEnum.IncreaseVelocity, CurrencyTypeEnum.IncreaseVelocityBoost);

[LevelTutorial("price-boost", "1-18", LevelTutorialTrigger.Menu)]
public sealed class PriceBoostTutorial() : PreLevelBoostTutorial(BoostTypeEnum.IncreasePrice, CurrencyTypeEnum.IncreasePriceBoost);

[LevelTutorial("timers-boost", "1-31", LevelTutorialTrigger.Menu)]
public sealed class TimersBoostTutorial() : PreLevelBoostTutorial(BoostTypeEnum.SpeedUpTimers, CurrencyTypeEnum.SpeedUpTimersBoost);

[LevelTutorial("patience-boost", "1-35", LevelTutorialTrigger.Menu)]
public sealed class PatienceBoostTutorial() : PreLevelBoostTutorial(BoostTypeEnum.IncreasePatience, CurrencyTypeEnum.IncreasePatienceBoost);
