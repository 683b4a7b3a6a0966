using System.Threading;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;

namespace Game.Tutorial;

/// <summary>
/// The first guest of the level orders what the lesson is about. He waits for as long as it takes, and nobody else comes before he is served.
/// </summary>
/// <param name="dish">What he orders, alone or with something else.</param>
/// <param name="tableId">Where he sits. Any table without it.</param>
public abstract class FirstOrderTutorial(ItemCode dish, string? tableId = null) : TutorialScenario
{
    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    protected ItemCode Dish => dish;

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
        using (Actions.LockInput())
        using (Actions.HurryGuests())
        {
            await PrepareAsync(token);
            (guest, var order) = await TutorialActions.FindOrderAsync(Dish, token);
            order.PatienceTimer?.SetInfinite();
        }
        await ServeAsync(guest, token);
        Complete();
    }

    /// <summary>While the guest reads the card.</summary>
    protected virtual Task PrepareAsync(CancellationToken token) => Task.CompletedTask;

    /// <summary>Until the guest has what he has ordered.</summary>
    protected abstract Task ServeAsync(Client guest, CancellationToken token);
}
