using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.World;

namespace Game.Equipment;

// What happens at the desk when the administrator has come.
public sealed partial class ReceptionStation
{
    /// <summary>How long a guest at least waits for his table once he has been asked: some players need that time to choose it.</summary>
    const double SecondsToChoose = 4;

    const double SecondsToSayGoodbye = 0.7, SecondsToComplain = 2;

    AgentActionHandle? _administrator;   // stands at the desk until the player has chosen a table
    ReceptionStand? _awaited;            // where the administrator stands a moment before the guest

    /// <summary>Lets the administrator, who has come to the desk, help the first guest.</summary>
    void Attend(AgentActionHandle administrator)
    {
        if (StandOf(administrator.Target.GetId()) is not { HasGuests: true } stand)
        {
            administrator.Dispose();
            return;
        }
        ReleaseAdministrator();
        _administrator = administrator;
        if (stand.Line.Current.Value is { } client)
            Attend(stand, client);
        else
            Await(stand, administrator);
    }

    /// <summary>Lets the administrator wait a second for the guest, because the player has tapped a moment too early.</summary>
    void Await(ReceptionStand stand, AgentActionHandle administrator)
    {
        _awaited = stand;
        administrator.WaitOneSecond().Subscribe(waited =>
        {
            if (_awaited != null && _administrator == waited)
                ReleaseAdministrator();
        });
    }

    void Attend(ReceptionStand stand, QueuedClient client)
    {
        _awaited = null;
        switch (client.WishToken!.Wish)
        {
            case TableRequestWishStep:
                AskForTable(client);
                break;
            case ReceptionPayWish:
                stand.Placement.PlayActionAnimation();
                client.WishToken.Complete(new(WishStep.Outcome.Success));
                stand.Line.RefreshCurrent();
                ReleaseAdministrator();
                TakeMoney(client);
                break;
            default:
                ReleaseAdministrator();
                break;
        }
    }

    void AskForTable(QueuedClient client)
    {
        if (client.RequestCancellation != null)
            return;   // the player is still choosing
        client.RequestCancellation = new();
        client.RequestCancellation.Token.Register(ReleaseAdministrator);
        Session.Events.OnTableRequest.Invoke(new(client.ClientId, client.Group?.MemberIds, client.RequestCancellation.Token));
        if (client.RequestCancellation != null)   // there is a table for him
            client.WishToken!.Wish.PatienceTimer?.GrantAtLeast(SecondsToChoose);
    }

    void ReleaseAdministrator()
    {
        var administrator = _administrator;
        _administrator = null;
        _awaited = null;
        administrator?.Dispose();
    }

    /// <summary>Tells a guest that there is no table for him. He stays in line, and can be asked again.</summary>
    void RefuseTable(string clientId)
    {
        if (!IsActive || _checkIn!.Line.Queue.Count == 0)
            return;
        _administrator?.SendSignal(NoTablesSignal.Instance);
        if (_checkIn.Line.Find(clientId) is { } client)
            CancelRequest(client);
    }

    static void CancelRequest(QueuedClient client)
    {
        if (client.RequestCancellation is not { } request)
            return;
        client.RequestCancellation = null;
        request.Cancel();
        request.Dispose();
    }

    /// <summary>Sends a guest to the table that the player has chosen. False when he has lost his patience meanwhile.</summary>
    bool TryGiveTable(GameEvents.TableSelectedArgs selection)
    {
        if (selection.TableId == "" || _checkIn!.Line.Find(selection.ClientId) is not { } client)
            return false;
        if (client.WishToken is not { IsDisposed: false, Wish: TableRequestWishStep { Result: null } } wish)
            return false;
        ReleaseAdministrator();
        _checkIn.Placement.PlayActionAnimation();
        wish.Complete(DrawSnack() is { } snack
            ? new(WishStep.Outcome.Success, new TableAssignmentPayload(selection.TableId), new HeldItemPayload(snack))
            : new(WishStep.Outcome.Success, new TableAssignmentPayload(selection.TableId)));
        _checkIn.Line.RefreshCurrent();
        client.RequestCancellation?.Dispose();
        client.RequestCancellation = null;
        TakeMoney(client);
        return true;
    }

    BaseItemConfig? DrawSnack() =>
        _config!.Snacks is { Count: > 0 } snacks ? snacks[Engine.Random.Range(0, snacks.Count)] : null;

    /// <summary>Lets a guest pay for the wish that was served, and go on.</summary>
    void TakeMoney(QueuedClient client)
    {
        var body = client.ViewToken;
        var wish = client.WishToken!.Wish;
        var price = PriceCalculator.GetWishPrice(wish);
        if (wish is TableRequestWishStep)
        {
            if (wish.Result!.GetPayload<HeldItemPayload>() is { } snack)
                body.SetInteraction(new(EatingMode.Hold, snack.Item));
            Earn(price, GenericOperationSource.ReceptionTableSelect, body);
            ReleaseWish(client);
            return;
        }
        Earn(price, GenericOperationSource.ReceptionFinalTips, body);
        body.StopMotion(false);
        body.RaiseEvent(ClientEvent.Checkout);
        Session.Events.OnClientServiceCompleted.Invoke();
        body.Wait(SecondsToSayGoodbye).Subscribe(_ => ReleaseWish(client));
    }

    /// <summary>Sends a guest away whose patience is over. The wish itself is told so right after this.</summary>
    void Fail(ReceptionStand stand, QueuedClient client)
    {
        client.WishToken!.Wish.TimeOut();
        CancelRequest(client);
        client.ViewToken.StopMotion(false);
        client.ViewToken.RaiseEvent(ClientEvent.ReceptionFail);
        stand.Line.RefreshCurrent();
        client.ViewToken.Wait(SecondsToComplain).Subscribe(_ => ReleaseWish(client));
    }

    static void ReleaseWish(QueuedClient client)
    {
        client.WishToken?.Dispose();
        client.WishToken = null;
    }

    /// <summary>Gives a snack to a guest who sits in the restaurant from the beginning, and was never at the desk.</summary>
    void HandOutSnack(in WishRequest request) => request.WishTokenFactory(this).CompleteAndRelease(DrawSnack() is { } snack
        ? new(WishStep.Outcome.Success, new HeldItemPayload(snack))
        : new(WishStep.Outcome.Success));
}
