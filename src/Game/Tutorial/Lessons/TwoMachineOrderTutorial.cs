using System.Threading;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.World;

namespace Game.Tutorial;

/// <summary>
/// Teaches what one machine begins and another one finishes: the first guest of the level orders it, and the player has it fetched, finished
/// and served. Nobody else comes meanwhile.
/// </summary>
/// <param name="dish">What the guest orders.</param>
/// <param name="tableId">Where he sits. Any table without it.</param>
public abstract class TwoMachineOrderTutorial(EquipmentType first, EquipmentType second, ItemCode dish, string? tableId = null) : TutorialScenario
{
    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    public override void Start()
    {
        base.Start();
        if (tableId != null)
            Actions.SetFirstClientTable(tableId, Token).Forget();
    }

    async Task TeachAsync(CancellationToken token)
    {
        using var alone = GameFeatures.Lock(this, GameFeature.ClientsAutoSpawn);
        Client guest;
        OrderWishStep order;
        var (begins, finishes) = (Actions.FindMachinePlacement(first), Actions.FindMachinePlacement(second));
        using (Actions.LockInput())
        {
            await TutorialActions.WaitForViewAsync(begins, token);
            await TutorialActions.WaitForViewAsync(finishes, token);
            await Actions.FillAsync(begins!, token);
            (guest, order) = await TutorialActions.FindOrderAsync(dish, token);
        }
        order.PatienceTimer?.SetInfinite();
        using (Actions.Highlight(guest))
        using (Actions.HighlightClientTable(guest))
            await Actions.AskToFetchAsync(Phrase(1), begins, begins!.ProductCode, token);
        await Actions.AskToFetchAsync(Phrase(2), finishes, dish, token);
        await Actions.AskToServeAsync(Phrase(3), guest, token);
        Complete();
    }
}
