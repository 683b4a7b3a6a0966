using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tutorial;

/// <summary>Shows the fireplace: guests who come in from the cold warm up there first, and the fire needs wood.</summary>
[LevelTutorial("heater-6", "6-15", LevelTutorialTrigger.Level)]
public sealed class Heater6Tutorial : TutorialScenario
{
    const float SecondsToLook = 1.5f;

    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage, GameFeature.ClientsAutoSpawn];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        var heater = Actions.GetPlacement<HeaterViewPlacement>() ?? throw new LessonLostException("a heater");
        var guest = await WaitForGuestAsync(heater, token);
        var woodpile = Actions.FindMachinePlacement(EquipmentType.FuelStorage);
        await Actions.AskToFetchAsync(Phrase(1), woodpile, ItemCode.Fuel, token, lit: new object[] { guest, heater });

        var staff = (await TutorialActions.WaitForSessionAsync(token)).AgentManager;
        using (Actions.Highlight(new object?[] { guest, heater, staff.GetAgentView(AgentType.Waiter) }))
        {
            await Actions.AskToUseAsync(Phrase(2), heater, ItemCode.Fuel, token);
            await Actions.PauseForLookingAsync(SecondsToLook, token);
            await Actions.ShowPhraseAsync(Phrase(3), PhraseOptions.PauseGame, token: token);
        }
        Complete();
    }

    /// <summary>Waits for a guest who sits at the fireplace. He stays there for as long as it takes.</summary>
    async Task<Client> WaitForGuestAsync(HeaterViewPlacement heater, CancellationToken token)
    {
        using var noInput = Actions.LockInput();
        var (guest, _) = await TutorialActions.FindWishAsync<GoToHeaterWishStep>(token);
        using var light = Actions.Highlight(new object?[] { guest, heater, Actions.FindMachinePlacement(EquipmentType.FuelStorage) });
        var (_, cold) = await TutorialActions.FindWishAsync<HeaterWarmUpWishStep>(token);
        cold.PatienceTimer?.SetInfinite();
        return guest;
    }
}
