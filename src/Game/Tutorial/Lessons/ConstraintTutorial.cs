using System.Threading;
using Game.Level;

namespace Game.Tutorial;

/// <summary>Shows a rule that the level has beside its goal.</summary>
public abstract class ConstraintTutorial : TutorialScenario
{
    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        await TutorialActions.WaitForSessionStateAsync(SessionState.Play, token);
        await Actions.PauseForLookingAsync(1, token);
        await Actions.PresentAsync(Phrase(1), ContextedTags.FindFirst("LevelConstraint"), token);
    }
}

/// <summary>Shows the rule that nothing may be thrown away.</summary>
[LevelTutorial("constraint-throw", "1-17", LevelTutorialTrigger.Level)]
public sealed class DropConstraintTutorial : ConstraintTutorial;

/// <summary>Shows the rule that no table may be left dirty.</summary>
[LevelTutorial("constraint-stains", "1-22", LevelTutorialTrigger.Level)]
public sealed class StainsConstraintTutorial : ConstraintTutorial;

/// <summary>Shows the rule that nobody may leave without his meal.</summary>
[LevelTutorial("constraint-orders", "1-27", LevelTutorialTrigger.Level)]
public sealed class MissedOrderConstraintTutorial : ConstraintTutorial;
