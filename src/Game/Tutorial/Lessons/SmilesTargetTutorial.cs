using System.Threading;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Config;
using Game.Level;

namespace Game.Tutorial;

/// <summary>Explains the first level that asks for smiles. A guest gives one when he is served at once and pays in a good mood.</summary>
[LevelTutorial("smiles", "1-33", LevelTutorialTrigger.Level)]
public sealed class SmilesTargetTutorial : TutorialScenario
{
    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        var ordering = Actions.WaitForOrderAsync(ItemCode.Food1, token);
        Client guest;
        OrderWishStep order;
        using (Actions.LockInput())
        using (Actions.HurryGuests())
        {
            var hands = await Actions.WaitForWaiterHandsAsync(token);
            if (Actions.Restaurant.Config?.ItemsDB.Get(ItemCode.Food1) is { } waffle)
                hands?.TryAdd(waffle);
            (guest, order) = await ordering;
            await Wait.UnscaledSeconds(1, token);
        }
        using (Actions.HighlightClientTable(guest))
            await Actions.AskForTapAsync(Phrase(1), guest, token, pauseModelTime: true);

        var atDesk = Actions.WaitForEventAsync(events => events.OnClientAtReception.Where(told => told.ClientId == guest.Id), token);
        var paying = Actions.WaitForEventAsync(
            events => events.OnClientWishBinded.Where(bound => bound.Client == guest && bound.Wish is ReceptionPayWish), token);
        using (Actions.LockInput())
            await Wait.Until(() => order.Result != null, token);
        (await paying).Wish.PatienceTimer?.SetInfinite();
        await atDesk;
        await Actions.PauseForLookingAsync(0.5f, token);
        await Actions.AskForTapAsync(Phrase(2), guest, token, pauseModelTime: true);
        await Wait.Seconds(1.5f, token);
        await Actions.PresentAsync(Phrase(3), ContextedTags.FindFirst("LevelTarget"), token);
    }
}
