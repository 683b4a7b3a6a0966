using System.Threading;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;

namespace Game.Tutorial;

/// <summary>
/// Teaches with the order of the level's first guest. He waits for as long as it takes, and nobody else comes before he is served.
/// </summary>
/// <param name="dish">What the guest orders, alone or with something else.</param>
/// <param name="tableId">The table at which the guest sits. Null when any will do.</param>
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

    /// <summary>Runs while the guest reads the card.</summary>
    protected virtual Task PrepareAsync(CancellationToken token) => Task.CompletedTask;

    /// <summary>Teaches until the guest has what he has ordered.</summary>
    protected abstract Task ServeAsync(Client guest, CancellationToken token);
}
