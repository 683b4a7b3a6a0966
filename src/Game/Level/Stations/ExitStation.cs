using System.Linq;
using Game.Clients;
using Game.World;

namespace Game.Level;

/// <summary>Leads guests to the door, which serves their last wish.</summary>
public sealed class ExitStation : StationBase
{
    readonly HashSet<(ClientHandle Body, WishServiceSession Wish)> _leavingClients = [];
    RestaurantView? _restaurantView;

    protected override void OnInit()
    {
        _restaurantView = RestaurantView.View;
        Disposables.Add(Session.Events.OnLevelViewLoaded.AddListener(loaded => { _restaurantView = loaded.View; }));
    }

    protected override bool TryAcceptWish(WishRequest request)
    {
        if (request.CurrentWish is not LeaveWishStep)
            return false;
        var leaving = (Body: request.ViewTokenFactory(this), Wish: request.WishTokenFactory(this));
        _leavingClients.Add(leaving);
        leaving.Body.MoveTo(_restaurantView!.ClientExitPosition, _ =>
        {
            _leavingClients.Remove(leaving);
            leaving.Wish.CompleteAndRelease(new(WishStep.Outcome.Success));
            leaving.Body.Dispose();
        });
        return true;
    }

    public override void Stop()
    {
        foreach (var (body, wish) in _leavingClients.ToArray())
        {
            body.Dispose();
            wish.Dispose();
        }
        _leavingClients.Clear();
    }

    public override void Dispose()
    {
        Stop();
        base.Dispose();
    }
}
