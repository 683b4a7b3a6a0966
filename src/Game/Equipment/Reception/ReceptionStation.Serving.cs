using System.Linq;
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

    /// <summary>How long a tap on the desk counts that comes before anybody can be helped there. Frozen guests do not use it up.</summary>
    const double SecondsToKeepTap = 4;

    const double SecondsToSayGoodbye = 0.7, SecondsToComplain = 2;

    AgentActionHandle? _administrator;   // stands at the desk until the player has chosen a table

    /// <summary>
    /// Lets the administrator, who has come to the desk, help the first guest. If it is too early, she does not wait; the tap does.
    /// </summary>
    void Attend(AgentActionHandle administrator)
    {
        var stand = StandOf(administrator.Target.GetId())!;
        if (stand.Line.Current.Value is not { } client)
        {
            administrator.Dispose();
            stand.KeepsTap = stand.Next != null && IsTapFresh(stand);
            return;
        }
        ReleaseAdministrator();
        _administrator = administrator;
        Attend(stand, client);
    }

    bool IsTapFresh(ReceptionStand stand) => Session.Clients.GuestTime < stand.LastTap + SecondsToKeepTap;

    /// <summary>
    /// Sends the administrator to the desk again once she can help there. A tap on a guest is for his half of it, one on the desk for both.
    /// A tap that has waited too long is forgotten.
    /// </summary>
    void AnswerKeptTap(ReceptionStand stand)
    {
        if (!stand.KeepsTap)
            return;
        var half = stand.Tapped.Any() ? stand : FindHalfToServe(stand);
        var isTime = stand.HasRefused ? CanHelp(half) : half.Line.Current.Value != null;
        if (IsTapFresh(stand) && (!isTime || Session.AgentManager.HasErrand(AgentType.Admin)))
            return;
        stand.KeepsTap = false;
        if (isTime)
        {
            CallAdministrator(half);
            return;
        }
        foreach (var client in stand.Tapped)
            client.IsTapped = false;
    }

    void Attend(ReceptionStand stand, QueuedClient client)
    {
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
                stand.KeepsTap = IsAnotherTapped(stand, client);
                break;
            default:
                ReleaseAdministrator();
                break;
        }
    }

    /// <summary>
    /// True when the player has tapped several guests who want to pay before the administrator came. Each of these taps helps one,
    /// the first in line.
    /// </summary>
    static bool IsAnotherTapped(ReceptionStand stand, QueuedClient served)
    {
        var others = stand.Tapped.Where(client => !client.IsInGroupOf(served)).ToList();
        if (served.IsTapped || others.Count == 0)
            return others.Count > 0;
        others[0].IsTapped = false;   // that tap has helped whoever stood before him
        return others.Count > 1;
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
        administrator?.Dispose();
    }

    /// <summary>
    /// Tells a guest that there is no table for him. He stays in line, and is asked again if a table gets clean while the tap still counts.
    /// </summary>
    void RefuseTable(GameEvents.NoFreeTablesArgs refusal)
    {
        if (!IsActive || _checkIn!.Line.Queue.Count == 0)
            return;
        if (_administrator is { IsDisposed: false } administrator)   // she may have been called away since she asked
            administrator.SendSignal(NoTablesSignal.Instance);
        if (_checkIn.Line.Find(refusal.ClientId) is not { } client)
            return;
        CancelRequest(client);
        _checkIn.KeepsTap = true;
        _checkIn.HasRefused = true;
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
