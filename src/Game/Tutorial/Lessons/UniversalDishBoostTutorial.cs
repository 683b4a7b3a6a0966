using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using SVCore;

namespace Game.Tutorial;

/// <summary>One dish that every guest likes.</summary>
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
        using (Actions.Highlight(WhereHeSits()))
        {
            Grant();
            await Actions.AskForTapAsync(Phrase(1), button, token, PhraseOptions.PauseGame, pauseModelTime: true);
        }
        await Actions.WaitForItemTakenAsync(ItemCode.Universal, token);
        using (Actions.Highlight(WhereHeSits()))
            await Actions.AskForTapAsync(Phrase(2), guest, token, PhraseOptions.PauseGame, pauseModelTime: true);

        object[] WhereHeSits() => table == null ? [guest] : [table, guest];
    }
}
