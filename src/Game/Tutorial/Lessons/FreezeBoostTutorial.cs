using System.Threading;
using Engine;
using Game.Clients;
using Game.Models;
using SVCore;

namespace Game.Tutorial;

/// <summary>Shows the boost that lets all guests stand still for a while, in which they lose no patience.</summary>
[LevelTutorial("freeze-boost", "1-38", LevelTutorialTrigger.Level)]
public sealed class FreezeBoostTutorial() : InLevelBoostTutorial(BoostTypeEnum.FreezeClients)
{
    const float SkippedSeconds = 5;
    const double SecondsToLook = 1;

    protected override async Task TeachAsync(CancellationToken token)
    {
        var finding = FindButtonAsync(token);
        using (Actions.LockInput())
        using (Actions.HurryGuests())
        {
            var ordering = Actions.WaitForWishBoundAsync<OrderWishStep>(token);
            CoreHub.TimeTools.AddSeconds(SkippedSeconds);
            await ordering;
            await Wait.UnscaledSeconds(SecondsToLook, token);
        }
        if (await finding is not { } button)
            return;
        Grant();
        await Actions.AskForTapAsync(Phrase(1), button, token, pauseModelTime: true);
    }
}
