using System.Threading;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tutorial;

/// <summary>Shows the player around in a new restaurant: a word of welcome, the desk, some equipment, and one more word.</summary>
/// <param name="equipment">What is shown, in the order of the lines that speak of it.</param>
public abstract class RestaurantIntroductionTutorial(params EquipmentType[] equipment) : TutorialScenario
{
    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => ShowAroundAsync;

    protected async Task ShowAroundAsync(CancellationToken token)
    {
        var session = await TutorialActions.WaitForSessionAsync(token);
        var room = Actions.Restaurant.View ?? throw new LessonLostException("a restaurant");
        var line = 0;
        await SayAsync();
        var administrator = session.AgentManager.GetAgentView(AgentType.Admin);
        var desks = Actions.GetPlacements<ReceptionViewPlacement>();
        await PresentAsync(Actions.GetPlacement<ReceptionViewPlacement>(), [administrator, .. room.GetReceptionDecor(), .. desks]);
        foreach (var code in equipment)
        {
            var machine = Actions.FindMachinePlacement(code);
            await PresentAsync(machine, [machine, .. room.GetEquipmentDecor(code)]);
        }
        await SayAsync();

        Task SayAsync() => Actions.ShowPhraseAsync(Line(++line), PhraseOptions.PauseGame | PhraseOptions.NoHighlight, token: token);

        Task PresentAsync(object? target, object?[] lit) => Actions.PresentAsync(Line(++line), target, token, lit);
    }

    /// <summary>A line about the restaurant.</summary>
    protected virtual DialogPhraseKey Line(int number) => Phrase(number);
}
