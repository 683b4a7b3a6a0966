using System.Linq;
using System.Reactive.Threading.Tasks;
using System.Threading;
using Engine.Streams;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tutorial;

/// <summary>Shows the daily present in the menu, and in the level what to do with hands that are full of the wrong things.</summary>
[LevelTutorial("daily-reward-drop-inventory", "1-3", LevelTutorialTrigger.Menu)]
public sealed class DailyRewardDropInventoryTutorial : TutorialScenario
{
    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage, GameFeature.UIAutoWindows];

    protected override TutorialStepProcessor StateProcessor => ShowPresentAsync;

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task ShowPresentAsync(CancellationToken token)
    {
        if (CurrentStep > 0)
            return;
        await Actions.WaitForLoadingScreenAsync(token);
        if (States.Current is not MainMenuState)
            return;
        await Actions.WaitForRewardsAsync(token);
        Disposables.Add(HoldPage());
        if (CoreHub.Models.Get<DailyBonusModel>().SecondsLeft > 0)
            return;
        await Actions.AskForTapAsync(new("daily-reward", 1), "DailyBonus", token);
        await Actions.ShowPhraseAsync(new("daily-reward", 2), PhraseOptions.NoHighlight, token: token);
        AdvanceStep();
    }

    static DialogPhraseKey Line(int number) => new("drop-inventory", number);

    async Task TeachAsync(CancellationToken token)
    {
        using var forgiven = Actions.ForgiveDrops();
        await FillHandsAsync(token);
        // The waiter stands behind the cart. Alone in the light, he would seem to stand on it.
        object?[] hands = [.. await Actions.FindHandsAsync(token), Actions.FindMachinePlacement(EquipmentType.CleanerStorage)];
        await Actions.SpeakOfAsync(Line(1), hands, token);
        await Actions.SpeakOfAsync(Line(2), hands, token);
        await Actions.AskForTapAsync(Line(3), "RightHand", token, PhraseOptions.PauseGame, pauseModelTime: true);
        await Actions.SpeakOfAsync(Line(4), hands, token);

        Client guest;
        using (Actions.HurryGuests())
            (guest, _) = await TutorialActions.FindOrderAsync(ItemCode.Unknown, token);
        var machine = Actions.FindMachinePlacement(EquipmentType.Drink1Machine);
        if (machine is { IsWorking.Value: true })
            using (Actions.Highlight(new object[] { machine, Actions.AtTable(guest) }))
            using (Actions.LockInput())
            {
                Actions.ShowPhrase(Line(5), token: token);
                await machine.IsWorking.Where(static works => !works).Take(1).ToTask(token);
                Actions.CloseSpeech();
            }
        var session = await TutorialActions.WaitForSessionAsync(token);
        session.AgentManager.WaiterHands?.RemoveSlot(HandSlot.Right);
        session.AgentManager.ClearQueue(AgentType.Waiter);
        await Actions.AskToFetchAsync(Line(5), machine, ItemCode.Drink1, token, lit: Actions.AtTable(guest));

        await Actions.AskToServeAsync(Line(6), guest, token);
        await Actions.PauseForLookingAsync(1, token);   // at what the guest pays
        await Actions.SpeakOfAsync(Line(7), Actions.AtTable(guest), token);
    }

    /// <summary>Sends the waiter twice for something that nobody needs.</summary>
    async Task FillHandsAsync(CancellationToken token)
    {
        using var quietly = GameFeatures.Lock(this, GameFeature.AgentQueuesVisual);
        using var noInput = Actions.LockInput();
        var storage = Actions.FindMachinePlacement(EquipmentType.CleanerStorage);
        await TutorialActions.WaitForViewAsync(storage, token);
        await TutorialActions.WaitForSessionStateAsync(SessionState.Play, token);
        storage!.View.Value!.SimulateClick();
        storage.View.Value.SimulateClick();
        await Actions.WaitForHandsItemsAsync(ItemCode.Cleaner, ItemCode.Cleaner, token: token);
    }
}
