using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Models;
using SVCore;

namespace Game.Tutorial;

/// <summary>Shows the boost that gives the waiter a dish which every guest likes.</summary>
[LevelTutorial("universal-dish-boost", "1-28", LevelTutorialTrigger.Level)]
public sealed class UniversalDishBoostTutorial() : InLevelBoostTutorial(BoostTypeEnum.UniversalDish)
{
    const float SkippedSeconds = 2;

    protected override async Task TeachAsync(CancellationToken token)
    {
        var finding = FindButtonAsync(token);
        Client guest;
        using (Actions.LockInput())
        using (Actions.HurryGuests())
        {
            var ordering = Actions.WaitForWishBoundAsync<OrderWishStep>(token);
            CoreHub.TimeTools.AddSeconds(SkippedSeconds);
            (guest, _) = await ordering;
        }
        if (await finding is not { } button)
            return;
        var session = await TutorialActions.WaitForSessionAsync(token);
        TableViewPlacement? table = null;
        session.Tables?.TryGetClientTable(guest.Id, out table, out _);
        object[] seat = table == null ? [guest] : [table, guest];
        using (Actions.Highlight(seat))
        {
            Grant();
            await Actions.AskForTapAsync(Phrase(1), button, token, PhraseOptions.PauseGame, pauseModelTime: true);
        }
        await Actions.WaitForItemTakenAsync(ItemCode.Universal, token);
        using (Actions.Highlight(seat))
            await Actions.AskForTapAsync(Phrase(2), guest, token, PhraseOptions.PauseGame, pauseModelTime: true);
    }
}
